#pragma once

#include <functional>
#include <string>
#include <vector>

/// Makes the files of a folder on all cores, and only those whose source has changed since they were made.
class RenderQueue {
public:
    explicit RenderQueue(std::string folder);

    /// `source` is all that the file follows from. `make` writes to the path it is given; it runs on any thread.
    void Add(const std::string& file, const std::string& source, std::function<void(const std::string& path)> make);
    /// Also removes what is no longer asked for. Returns whether all went well; errors go to the standard error stream.
    bool Run();

private:
    struct Job {
        std::string File;
        std::string Stamp;
        std::function<void(const std::string&)> Make;
        bool Fails = false;
    };

    std::string m_Folder;
    std::string m_Renderer;    // its source: a new renderer makes everything anew
    std::vector<Job> m_Jobs;
};
