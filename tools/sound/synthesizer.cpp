#include "tools/sound/synthesizer.h"

#include "engine/core/error.h"
#include "tools/sound/meter.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {
constexpr const char* SoundFont = "/usr/share/sounds/sf2/default-GM.sf2";

/// Creates a new folder. The destructor deletes it with all its contents.
class TemporaryFolder {
public:
    TemporaryFolder()
    {
        m_Path = (std::filesystem::temp_directory_path() / "korvane-music-XXXXXX").string();
        if (!mkdtemp(m_Path.data()))
            throw Error("Can't make the folder " + m_Path);
    }
    ~TemporaryFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_Path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    std::string File(const std::string& name) const { return m_Path + "/" + name; }

private:
    std::string m_Path;
};

/// Runs a program without showing its output, and waits until it ends. The first argument is the name of the program. Throws an `Error` if
/// it fails.
void RunProgram(std::vector<std::string> arguments)
{
    std::vector<char*> pointers;
    for (auto& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    const int error = posix_spawnp(&process, pointers[0], &actions, nullptr, pointers.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    int status = 0;
    if (error != 0 || waitpid(process, &status, 0) != process || status != 0)
        throw Error("Can't run " + arguments[0] + "; is it installed?");
}
}

/// Renders the contents of a MIDI file with the program `fluidsynth`.
Stereo Synthesize(const std::string& midi)
{
    const TemporaryFolder folder;
    const auto midiFile = folder.File("notes.mid"), soundFile = folder.File("sound.wav");
    std::ofstream(midiFile, std::ios::binary) << midi;
    // -n: no MIDI input, -i: no command line, -q: no messages, -r: sample rate, -T: type of the file, -O: type of the samples, -g: volume,
    // -o: a setting, -F: the file to write
    RunProgram({"fluidsynth", "-n",
                "-i",         "-q",
                "-r",         std::to_string(SampleRate),
                "-T",         "wav",
                "-O",         "float",
                "-g",         "0.4",
                "-o",         "synth.midi-bank-select=mma",    // multiplies bank numbers by 128, so that 1 selects the drum kits
                "-o",         "synth.polyphony=512",
                "-o",         "synth.dynamic-sample-loading=1",    // loads only the instruments that the song needs
                "-o",         "audio.period-size=1024",
                "-o",         "synth.chorus.active=0",
                "-o",         "synth.reverb.room-size=0.7",
                "-o",         "synth.reverb.damp=0.35",
                "-o",         "synth.reverb.width=0.9",
                "-o",         "synth.reverb.level=0.6",
                "-F",         soundFile,
                SoundFont,    midiFile});
    return ReadSound(soundFile);
}
