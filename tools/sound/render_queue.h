#pragma once

#include <functional>
#include <string>
#include <vector>

/// Renders the sound files of a folder on all cores. Files whose source hasn't changed since the last time are skipped.
class RenderQueue {
public:
    explicit RenderQueue(std::string folder);

    /// Adds a file with the name `file`. `source` is the content from which it is made, not a path: if it differs from that of the last
    /// run, the file is rendered again. `render` writes the file to the given path and may run on any thread.
    void Add(const std::string& file, const std::string& source, std::function<void(const std::string& path)> render);
    /// Renders the changed files and deletes all files of the folder that weren't added. Prints errors to the standard error stream.
    /// Returns whether there were none.
    bool Run();

private:
    struct Job {
        std::string File;
        std::string SourceHash;
        std::function<void(const std::string&)> Render;
        bool HasFailed = false;
    };

    std::vector<Job*> FindChangedJobs();
    void Render(Job& job) const;
    bool WriteHashes() const;
    std::string PathOf(const std::string& file) const { return m_Folder + "/" + file; }

    std::string m_Folder;
    std::string m_RendererHash;    // of the source code in tools/sound: when it changes, all files are rendered again
    std::vector<Job> m_Jobs;
};
