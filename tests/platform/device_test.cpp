#include "engine/platform/device.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <unistd.h>

TEST(Device, APageGoesToTheBrowserAsOneArgument)
{
    const auto folder = std::filesystem::temp_directory_path() / ("korvane-browser-" + std::to_string(getpid()));
    const auto browser = folder / "xdg-open", asked = folder / "asked";
    std::filesystem::create_directories(folder);
    std::ofstream(browser) << "#!/bin/sh\nprintf '%s|' \"$@\" > " << asked << ".new && mv " << asked << ".new " << asked << "\n";
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.string() + ":" + getenv("PATH")).c_str(), 1);

    for (const std::string refused : {"", "--version", "file:///etc/passwd", "/bin/sh", "javascript:alert(1)"})
        EXPECT_FALSE(Device::OpenPage(refused)) << refused;
    const std::string page = "https://example.org/?a=$(touch " + folder.string() + "/harm)&b='x y' ;`id`";
    EXPECT_TRUE(Device::OpenPage(page));
    for (int i = 0; i < 3000 && !std::filesystem::exists(asked); ++i)
        usleep(10000);
    std::string arguments;
    std::getline(std::ifstream(asked), arguments);
    EXPECT_EQ(arguments, page + "|");
    EXPECT_FALSE(std::filesystem::exists(folder / "harm"));
    std::filesystem::remove_all(folder);
}
