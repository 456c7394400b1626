#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {
/// The folders in the order of their dependencies: headers may include headers of their own folder and of earlier ones.
constexpr std::string_view FolderOrder[] = {
    "engine/core",      "engine/storage",  "engine/web",   "engine/input",     "engine/platform", "engine/scene",
    "engine/motion",    "engine/physics",  "engine/sound", "engine/room",      "engine/text",     "engine/drawing",
    "engine/interface", "engine",          "game/kinds",   "game/frame",       "game/equipment",  "game/online",
    "game/weapons",     "game/characters", "game/items",   "game/battle",      "game/player",     "game/ai",
    "game/scenery",     "game/modes",      "game/menus",   "game/progression", "content",
};

size_t PlaceInOrder(const std::string& path)
{
    return static_cast<size_t>(std::ranges::find_if(FolderOrder, [&](auto folder) { return path.starts_with(std::string(folder) + "/"); }) -
                               FolderOrder);
}
}

TEST(House, HeadersIncludeOnlyWhatLiesBelow)
{
    const std::filesystem::path source = KORVANE_SOURCE;
    const std::regex include(R"re(^#include "([^"]+)")re");
    for (const char* room : {"engine", "game", "content"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(source / room)) {
            const auto path = std::filesystem::relative(file.path(), source).string();
            if (!path.ends_with(".h"))
                continue;
            ASSERT_LT(PlaceInOrder(path), std::size(FolderOrder)) << path << " isn't in FolderOrder";
            std::ifstream text(file.path());
            for (std::string line; std::getline(text, line);) {
                std::smatch found;
                if (std::regex_search(line, found, include))
                    EXPECT_LE(PlaceInOrder(found[1]), PlaceInOrder(path)) << path << " includes a header of a later folder: " << found[1];
            }
        }
    }
}

TEST(House, WhatKnowsTheGameLiesInItsNamespace)
{
    for (const char* folder : {"game", "content", "app"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::path(KORVANE_SOURCE) / folder)) {
            if (file.path().extension() != ".h")
                continue;
            std::ifstream stream(file.path());
            const std::string text(std::istreambuf_iterator<char>(stream), {});
            EXPECT_NE(text.find("\nnamespace Korvane"), text.npos) << file.path();
        }
    }
}

/// A remote call without a receiver causes only a warning on the machine that receives it.
TEST(House, EveryRemoteCallHasItsReceiver)
{
    const std::regex calls(
        // The last group finds the second name in `isHot ? "A" : "B"`.
        R"re(\b(Send|SendTo|Forward|Receive|ReceiveOnMaster)\([^;"]*"(\w+)"(?: : "(\w+)")?)re");
    std::set<std::string> sent, received;
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::path(KORVANE_SOURCE) / "game")) {
        if (!file.is_regular_file())
            continue;
        std::ifstream stream(file.path());
        const std::string text(std::istreambuf_iterator<char>(stream), {});
        for (std::sregex_iterator at(text.begin(), text.end(), calls), end; at != end; ++at) {
            auto& names = at->str(1).starts_with("Receive") ? received : sent;
            names.insert(at->str(2));
            if (at->length(3) > 0)
                names.insert(at->str(3));
        }
    }
    EXPECT_GT(sent.size(), 100u);
    for (const auto& name : sent)
        EXPECT_TRUE(received.contains(name)) << "there is no receiver for \"" << name << '"';
}
