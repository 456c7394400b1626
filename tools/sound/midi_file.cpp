#include "tools/sound/midi_file.h"

#include "engine/core/error.h"

#include <set>

namespace {
constexpr int TicksPerBeat = 960;
constexpr int ChannelCount = 16;
constexpr int DrumChannel = 9;    // would allow only one drum kit, so it stays unused: drum kits play on normal channels, with `KitBank`
constexpr int KitBank = 1;        // selects bank 128, in which sound fonts have their drum kits

/// Numbers of MIDI controllers.
enum Controller { Bank = 0, Volume = 7, Pan = 10, Expression = 11, Reverb = 91, Chorus = 93 };

/// Events at the same time are sorted by this order: a note that is repeated must end before it begins again.
enum class SortOrder { Controls, NoteOff, NoteOn, EndOfTrack };

struct Event {
    int Tick;
    SortOrder Order;
    std::string Bytes;
};

std::string Bytes(std::initializer_list<int> values)
{
    std::string bytes;
    for (const int value : values)
        bytes += static_cast<char>(value);
    return bytes;
}

std::string BigEndian(uint32_t value, int size)
{
    std::string bytes;
    for (int i = size - 1; i >= 0; --i)
        bytes += static_cast<char>(value >> (8 * i) & 255);
    return bytes;
}

/// Returns a number in the variable-length format of MIDI files: seven bits in each byte, and the high bit set in all bytes but the last.
std::string VariableLength(uint32_t value)
{
    std::string bytes(1, static_cast<char>(value & 127));
    for (value >>= 7; value > 0; value >>= 7)
        bytes.insert(bytes.begin(), static_cast<char>((value & 127) | 128));
    return bytes;
}

int ToTick(double beat) { return static_cast<int>(std::lround(beat * TicksPerBeat)); }

// The events of a MIDI file. Channels are counted from 0.
std::string ControlChange(int channel, Controller controller, int value) { return Bytes({0xB0 | channel, controller, value}); }
std::string ProgramChange(int channel, int program) { return Bytes({0xC0 | channel, program}); }
std::string NoteOn(int channel, int pitch, int velocity) { return Bytes({0x90 | channel, pitch, velocity}); }
std::string NoteOff(int channel, int pitch) { return Bytes({0x80 | channel, pitch, 0}); }
std::string SetTempo(float beatsPerMinute)
{
    const auto microsecondsPerBeat = static_cast<uint32_t>(std::lround(60e6f / beatsPerMinute));
    return Bytes({0xFF, 0x51, 3}) + BigEndian(microsecondsPerBeat, 3);
}
std::string EndOfTrack() { return Bytes({0xFF, 0x2F, 0}); }

/// Adds the events that choose the instrument of a channel.
void AddInstrument(std::vector<Event>& events, int channel, const Instrument& instrument)
{
    // All these events are at tick 0, the beginning of the song.
    const auto addControl = [&](Controller controller, float value) {
        events.push_back({0, SortOrder::Controls, ControlChange(channel, controller, std::clamp(static_cast<int>(value), 0, 127))});
    };
    addControl(Bank, instrument.IsDrumKit ? KitBank : 0);    // must come before the program, because each bank has its own programs
    events.push_back({0, SortOrder::Controls, ProgramChange(channel, instrument.Program)});
    const float gain = FromDecibels(instrument.Gain / 2);    // half the decibels, because the synthesizer squares the volume
    addControl(Volume, instrument.Level * gain);
    addControl(Pan, 64 + instrument.Pan);    // 64 is the middle
    addControl(Reverb, instrument.Room);
    addControl(Chorus, 0);
}

/// Assigns a channel to each instrument that plays in the score.
std::map<std::string, int> AssignChannels(const Song& song, const Score& score)
{
    std::set<std::string> instruments;
    for (const auto& note : score.Notes)
        instruments.insert(note.InstrumentName);
    std::map<std::string, int> channels;
    int channel = 0;
    for (const auto& instrument : instruments) {
        if (channel == DrumChannel)    // stays unused: drum kits also play on normal channels, because there may be several
            ++channel;
        if (channel >= ChannelCount)
            throw Error(song.Name + " has more than 15 instruments");
        channels[instrument] = channel;
        ++channel;
    }
    return channels;
}

/// Returns a MIDI file with a single track. Sorts the events by their time.
std::string MakeFile(std::vector<Event> events)
{
    std::stable_sort(events.begin(), events.end(),
                     [](const Event& a, const Event& b) { return std::pair(a.Tick, a.Order) < std::pair(b.Tick, b.Order); });
    std::string track;
    int previousTick = 0;
    for (const auto& event : events) {    // the file stores the time from one event to the next
        track += VariableLength(static_cast<uint32_t>(event.Tick - previousTick)) + event.Bytes;
        previousTick = event.Tick;
    }
    constexpr uint32_t headerSize = 6, format = 0, trackCount = 1;
    const std::string header =
        "MThd" + BigEndian(headerSize, 4) + BigEndian(format, 2) + BigEndian(trackCount, 2) + BigEndian(TicksPerBeat, 2);
    return header + "MTrk" + BigEndian(static_cast<uint32_t>(track.size()), 4) + track;
}

/// Returns the beat at which a note must be played so that it is heard in time: some instruments sound late. In a song that repeats, the
/// first notes begin at the end of the song.
double PlayingStart(const Song& song, const Score::Note& note)
{
    const auto lateBeats = static_cast<double>(song.Instruments.at(note.InstrumentName).SecondsUntilHeard * song.Tempo / 60);
    const double start = note.Start - lateBeats;
    if (start >= 0)
        return start;
    const double songLength = song.BarCount() * static_cast<double>(song.Beats);
    return song.PlaysOnce ? 0 : start + songLength;
}
}

/// Returns the contents of a MIDI file that plays the score. After the song, the file goes on for `ringOut` beats, in which
/// the notes can fade.
std::string ToMidi(const Song& song, const Score& score, double ringOut)
{
    std::vector<Event> events = {{0, SortOrder::Controls, SetTempo(song.Tempo)}};
    const auto channels = AssignChannels(song, score);
    for (const auto& [instrumentName, channel] : channels)
        AddInstrument(events, channel, song.Instruments.at(instrumentName));
    for (const auto& change : score.VolumeChanges)
        for (const auto& [instrumentName, channel] : channels)
            events.push_back({ToTick(change.Start), SortOrder::Controls, ControlChange(channel, Expression, change.Volume)});
    double end = song.BarCount() * static_cast<double>(song.Beats);
    for (const auto& note : score.Notes) {
        const int channel = channels.at(note.InstrumentName);
        const double start = PlayingStart(song, note);
        events.push_back({ToTick(start), SortOrder::NoteOn, NoteOn(channel, note.Pitch, note.Velocity)});
        events.push_back({ToTick(start + note.Length), SortOrder::NoteOff, NoteOff(channel, note.Pitch)});
        end = std::max(end, start + note.Length);
    }
    events.push_back({ToTick(end + ringOut), SortOrder::EndOfTrack, EndOfTrack()});
    return MakeFile(std::move(events));
}
