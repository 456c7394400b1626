/*
 * Turns the instrument and drum names that songs use into numbers for a General MIDI sound font.
 * `InstrumentNamed` looks a name up among the drum kits first and then among the other
 * instruments, and converts the row it finds into a new `Instrument`. `DrumNamed` reads a note
 * number from a separate table. Both throw an `Error` for an unknown name. The tables are
 * constants that are built when the program starts, so the initializer of a global in another
 * source file must not call these functions: the tables might still be empty.
 */
#include "tools/sound/instruments.h"

#include "tools/sound/entry_of.h"

namespace {
/// An instrument of the sound font. `Gain` and `MillisecondsUntilHeard` were measured with it.
struct FontInstrument {
    // Not unique across the two tables that use this type: 48 is both "strings" and
    // "orchestra_kit". Only together with `IsDrumKit` does it identify a sound.
    int Program;                   // number in General MIDI, from 0
    // Negative values mean lower: -2 puts "finger_bass" 24 semitones below the written note.
    int Octave;                    // octaves by which its notes are higher than written in the songs
    int Gain;                      // decibels; corrects an instrument that is louder or quieter than others at the same level
    int MillisecondsUntilHeard;    // from the start of a note
};

// clang-format off
const std::map<std::string_view, FontInstrument> Instruments = {
    {"piano",              {  0,  0,   3,   0}},
    {"celesta",            {  8,  1,   0,   0}},
    {"glockenspiel",       {  9,  1,  -2,   0}},
    {"music_box",          { 10,  1,   0,   0}},
    {"vibraphone",         { 11,  0,   2,   0}},
    {"marimba",            { 12,  0,  -1,   0}},
    {"xylophone",          { 13,  1,  12,   0}},
    {"tubular_bells",      { 14,  0,  -1,   0}},
    {"drawbar_organ",      { 16,  0,   2,   0}},
    {"church_organ",       { 19,  0,  -1,  50}},
    {"accordion",          { 21,  0,   4,  25}},
    {"steel_guitar",       { 25,  0,   0,   0}},
    {"clean_guitar",       { 27,  0,   1,   0}},
    {"muted_guitar",       { 28, -1,   2,   5}},
    {"overdriven_guitar",  { 29, -1,  -2,  10}},
    {"distorted_guitar",   { 30, -1,  -2,  10}},
    {"acoustic_bass",      { 32, -2,  -1,   5}},
    {"finger_bass",        { 33, -2,   0,  25}},
    {"pick_bass",          { 34, -2,   0,  30}},
    {"synth_bass",         { 38, -2,   0,   0}},
    {"square_bass",        { 39, -2,  -5,   0}},
    {"violin",             { 40,  1,  -2,  75}},
    {"viola",              { 41,  0,   0,  40}},
    {"cello",              { 42, -1,  -3, 125}},
    {"contrabass",         { 43, -2,   0,  20}},
    {"tremolo_strings",    { 44,  0,   0,  40}},
    {"pizzicato",          { 45,  0,  -2,   5}},
    {"harp",               { 46,  0,  -3,   0}},
    {"timpani",            { 47, -1,   2,   0}},
    {"strings",            { 48,  0,   0,  30}},
    {"slow_strings",       { 49,  0,  -1, 140}},
    {"synth_strings",      { 50,  0,   0,  20}},
    {"choir",              { 52,  0,   2, 130}},
    {"voice",              { 53,  0,  -3,  40}},
    {"orchestra_hit",      { 55,  0,   0,   0}},
    {"trumpet",            { 56,  0,   2,   0}},
    {"trombone",           { 57, -1,  -3,  30}},
    {"tuba",               { 58, -2,  -2,  10}},
    {"muted_trumpet",      { 59,  0,   1,   0}},
    {"horn",               { 60,  0,  -5,  25}},
    {"brass",              { 61,  0,  -2,  15}},
    {"oboe",               { 68,  0,  -3,  20}},
    {"english_horn",       { 69,  0,   4, 120}},
    {"bassoon",            { 70, -1,  -4,   5}},
    {"clarinet",           { 71,  0,  -4,  25}},
    {"piccolo",            { 72,  2,  -4,  30}},
    {"flute",              { 73,  1,  -2,  25}},
    {"whistle",            { 78,  1,  -6,  30}},
    {"square_lead",        { 80,  0,  -1,   0}},
    {"saw_lead",           { 81,  0,   2,   0}},
    {"warm_pad",           { 89,  0,   0, 225}},
    {"choir_pad",          { 91,  0,  -2,  20}},
    {"bowed_pad",          { 92,  0,  -3,  15}},
    {"metal_pad",          { 93,  0,  -4, 220}},
    {"halo_pad",           { 94,  0,   0,  20}},
    {"sweep_pad",          { 95,  0,   0, 110}},
    {"atmosphere",         { 99,  0,  -2,   5}},
    {"taiko",              {116, -1,  -1,   0}},
    {"melodic_tom",        {117, -1,  -3,   0}},
    {"synth_drum",         {118, -1,  -2,   0}},
    {"reverse_cymbal",     {119,  0,  10, 405}},
};
// A name must not be in `Instruments` too, because the kit would hide that instrument. Within one
// table, a second row with the same name would be dropped silently.
const std::map<std::string_view, FontInstrument> Kits = {
    {"standard_kit",       {  0,  0,   0,   0}},
    {"room_kit",           {  8,  0,  -1,   0}},
    {"power_kit",          { 16,  0,  -4,   0}},
    {"electronic_kit",     { 24,  0,  -3,   0}},
    {"brush_kit",          { 40,  0,  -1,   0}},
    {"orchestra_kit",      { 48,  0,  -1,   0}},
};
// clang-format on
/// The MIDI note numbers of the drums.
const std::map<std::string_view, int> Drums = {
    {"kick", 36},   {"rim", 37},    {"snare", 38},      {"clap", 39},   {"snare2", 40},    {"floortom", 41}, {"hat", 42},
    {"pedal", 44},  {"lowtom", 45}, {"open", 46},       {"midtom", 47}, {"crash", 49},     {"hightom", 50},  {"ride", 51},
    {"china", 52},  {"bell", 53},   {"tambourine", 54}, {"splash", 55}, {"crash2", 57},    {"cymbals", 59},  {"shaker", 70},
    {"claves", 75}, {"block", 76},  {"triangle", 81},   {"sleigh", 83}, {"castanets", 85},
};

// Returns null for an unknown name, where `EntryOf` would throw, so that the caller can go on to
// another table. The result points into the table, so the table must outlive it.
template <class Table>
const typename Table::mapped_type* Find(const Table& table, std::string_view name)
{
    const auto found = table.find(name);
    return found == table.end() ? nullptr : &found->second;
}
}

/// Returns the drum kit or other instrument with this name in the sound font. Songs may change its level, its reverb and so on afterwards.
Instrument InstrumentNamed(std::string_view name)
{
    const auto* kit = Find(Kits, name);
    // Both tables have the same row type, so one pointer can serve for either. For "violin", `kit`
    // is null and `found` points to the row with program 40.
    const auto* found = kit ? kit : Find(Instruments, name);
    if (!found)
        throw Error("There is no instrument \"" + std::string(name) + "\" in the sound font");
    // Only the five fields set below depend on the name. The others stay as a new `Instrument` has
    // them.
    Instrument instrument;
    instrument.Program = found->Program;
    // Depends on which table had the name, since the program number can't tell.
    instrument.IsDrumKit = kit != nullptr;
    instrument.Octave = static_cast<float>(found->Octave);
    instrument.Gain = static_cast<float>(found->Gain);
    // The conversion to float must come before the division: 405 gives 0.405 seconds, but a
    // division of integers would give 0 for every delay in the tables.
    instrument.SecondsUntilHeard = static_cast<float>(found->MillisecondsUntilHeard) / 1000;
    return instrument;
}

// Names must match exactly, including small letters: "snare" gives 38, but "Snare" throws.
int DrumNamed(std::string_view name) { return EntryOf(Drums, name, "drum"); }
