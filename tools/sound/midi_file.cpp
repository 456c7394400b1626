#include "tools/sound/midi_file.h"

#include "engine/core/error.h"

#include <set>

namespace {
constexpr int TicksPerBeat = 960;
constexpr int DrumChannel = 9;    // left free: kits are chosen by their bank instead, so that a song may have two
constexpr int Channels = 16;
constexpr int KitBank = 1;

enum Control { Bank = 0, Volume = 7, Pan = 10, Expression = 11, Room = 91, Chorus = 93 };

struct Event {
    int Tick;
    int Order;    // at the same tick: controls, ends of notes, notes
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

/// Seven bits a byte, the high bit set on all but the last.
std::string VariableLength(uint32_t value)
{
    std::string bytes(1, static_cast<char>(value & 127));
    while (value >>= 7)
        bytes.insert(bytes.begin(), static_cast<char>((value & 127) | 128));
    return bytes;
}

int ToTick(double beat) { return static_cast<int>(std::lround(beat * TicksPerBeat)); }

void AddSetUp(std::vector<Event>& events, int channel, const Instrument& instrument)
{
    const auto control = [&](Control what, float value) {
        events.push_back({0, 0, Bytes({0xB0 | channel, what, std::clamp(static_cast<int>(value), 0, 127)})});
    };
    control(Bank, instrument.IsKit ? KitBank : 0);
    events.push_back({0, 0, Bytes({0xC0 | channel, instrument.Program})});
    control(Volume, instrument.Level * FromDecibels(instrument.Gain / 2));    // the volume counts twice
    control(Pan, 64 + instrument.Pan);
    control(Room, instrument.Room);
    control(Chorus, 0);
}
}

std::string ToMidi(const Song& song, const Score& score, double ringOut)
{
    std::vector<Event> events = {{0, 0, Bytes({0xFF, 0x51, 3}) + BigEndian(static_cast<uint32_t>(std::lround(60e6f / song.Tempo)), 3)}};
    std::map<std::string, int> channels;
    std::set<std::string> players;
    for (const auto& note : score.Notes)
        players.insert(note.Player);
    for (const auto& name : players) {
        int channel = static_cast<int>(channels.size());
        channel += channel >= DrumChannel;
        if (channel >= Channels)
            throw Error(song.Name + " has more than 15 instruments");
        channels[name] = channel;
        AddSetUp(events, channel, song.Instruments.at(name));
    }
    for (const auto& swell : score.Swells)
        for (const auto& [name, channel] : channels)
            events.push_back({ToTick(swell.Start), 0, Bytes({0xB0 | channel, Expression, swell.Level})});
    const double round = song.BarCount() * static_cast<double>(song.Beats);
    double end = round;
    for (const auto& note : score.Notes) {
        const int channel = channels.at(note.Player);
        double start = note.Start - static_cast<double>(song.Instruments.at(note.Player).Late * song.Tempo / 60);
        if (start < 0)
            start = song.Once ? 0 : start + round;    // it begins at the end of the round before
        events.push_back({ToTick(start), 2, Bytes({0x90 | channel, note.Pitch, note.Force})});
        events.push_back({ToTick(start + note.Length), 1, Bytes({0x80 | channel, note.Pitch, 0})});
        end = std::max(end, start + note.Length);
    }
    events.push_back({ToTick(end + ringOut), 3, Bytes({0xFF, 0x2F, 0})});
    std::stable_sort(events.begin(), events.end(),
                     [](const Event& a, const Event& b) { return std::pair(a.Tick, a.Order) < std::pair(b.Tick, b.Order); });

    std::string track;
    int tick = 0;
    for (const auto& event : events) {
        track += VariableLength(static_cast<uint32_t>(event.Tick - tick)) + event.Bytes;
        tick = event.Tick;
    }
    return "MThd" + BigEndian(6, 4) + BigEndian(0, 2) + BigEndian(1, 2) + BigEndian(TicksPerBeat, 2) + "MTrk" +
           BigEndian(static_cast<uint32_t>(track.size()), 4) + track;
}
