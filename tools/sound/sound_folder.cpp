#include "tools/sound/sound_folder.h"

#include "engine/core/log.h"
#include "engine/core/whole_file.h"
#include "tools/sound/clip_writer.h"
#include "tools/sound/recipe.h"
#include "tools/sound/render_queue.h"
#include "tools/sound/song.h"

#include <filesystem>
#include <set>

namespace fs = std::filesystem;

namespace {
std::string ReadFile(const fs::path& path) { return ReadWholeFile(path).value_or(""); }

/// Returns the files in a folder that have one of these extensions, sorted by name.
std::vector<fs::path> FilesIn(const fs::path& folder, const std::vector<std::string>& extensions)
{
    std::vector<fs::path> files;
    if (!fs::exists(folder))
        return files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (std::find(extensions.begin(), extensions.end(), entry.path().extension()) != extensions.end())
            files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

/// Adds all sounds of a folder to a queue and renders them.
class Renderer {
public:
    Renderer(const fs::path& sounds, const std::string& output) : m_Queue(output)
    {
        for (const auto& file : FilesIn(sounds / "recordings", {".wav", ".ogg", ".flac"}))
            AddRecording(file);
        // Songs take the longest to render, so they come before the effects. Otherwise, one core could still be busy with a song when all
        // others have finished. Recordings are only copied.
        std::string patterns;
        for (const auto& file : FilesIn(sounds / "music", {".patterns"}))
            patterns += ReadFile(file) + "\n";
        for (const auto& file : FilesIn(sounds / "music", {".song"}))
            AddSong(file, patterns);
        for (const auto& file : FilesIn(sounds / "effects", {".sound"}))
            for (const auto& recipe : ReadRecipes(file.string(), ReadFile(file)))
                AddEffect(recipe);
    }

    /// Renders the changed sounds, unless one of the source files has errors. Returns whether there were no errors.
    bool Run()
    {
        const bool hasReadErrors = Log::ErrorCount() != m_ErrorCountBefore;
        return !hasReadErrors && m_Queue.Run();
    }

private:
    void AddRecording(const fs::path& file)
    {
        m_Recorded.insert(file.stem());
        m_Queue.Add(file.filename(), ReadFile(file),
                    [file](const std::string& path) { fs::copy_file(file, path, fs::copy_options::overwrite_existing); });
    }

    void AddEffect(const Recipe& recipe)
    {
        if (!m_Recorded.contains(recipe.Name))
            m_Queue.Add(recipe.Name + ".wav", recipe.Source, [recipe](const std::string& path) { WriteSound(path, Render(recipe)); });
    }

    void AddSong(const fs::path& file, const std::string& patterns)
    {
        if (m_Recorded.contains(file.stem()))
            return;
        const auto text = ReadFile(file);
        m_Queue.Add(file.stem().string() + ".ogg", patterns + text,
                    [song = ReadSong(file.string(), patterns, text)](const std::string& path) { WriteSound(path, Render(song)); });
    }

    int m_ErrorCountBefore = Log::ErrorCount();
    RenderQueue m_Queue;
    std::set<std::string> m_Recorded;    // names of the sounds that have a recording
};
}

bool RenderSounds(const std::string& sounds, const std::string& output) { return Renderer(sounds, output).Run(); }
