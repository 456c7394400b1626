#include "engine/room/messages.h"

#include <gtest/gtest.h>

namespace {
// clang-format off
const ValueList OneOfEach = {
    {}, true, uint8_t{7}, int16_t{-300}, 70000, 2.5f, std::string("text"), Vec2{1, 2}, Turn{45, true},
    std::vector<uint8_t>{1, 2}, std::vector<int32_t>{-1}, std::vector<float>{0.5f}, std::vector<Vec2>{{3, 4}}, ValueList{1, ValueList{}}};
// clang-format on

std::string Bytes(const auto& value)
{
    WireWriter writer;
    writer.Write(value);
    return writer.Take();
}

/// Returns nested lists, `depth` levels deep below the outermost one.
Value Nested(int depth) { return depth ? ValueList{Nested(depth - 1)} : ValueList{}; }
}

TEST(WireTest, EveryValueArrivesWithItsType)
{
    const auto bytes = Bytes(OneOfEach);
    WireReader reader(bytes);
    EXPECT_EQ(reader.Read<ValueList>(), OneOfEach);
    EXPECT_NO_THROW(reader.ExpectEnd());
    EXPECT_EQ(WireReader(bytes).ReadListAsBytes(), bytes);
}

TEST(WireTest, WhatTheServerHandsOnCanAlsoBeRead)
{
    // The server only checks a message, and the clients build it. Both must accept the same messages,
    // even damaged ones: otherwise, one player could send others a message that they can't read.
    const auto whole = Bytes(OneOfEach);
    for (size_t at = 0; at < whole.size(); ++at) {
        for (const int change : {1, 13, 128, 255}) {
            auto bytes = whole;
            bytes[at] = static_cast<char>(bytes[at] + change);
            for (const auto& tried : {bytes, bytes.substr(0, at)}) {
                bool isChecked = true, isBuilt = true;
                try {
                    WireReader(tried).ReadListAsBytes();
                } catch (const Error&) {
                    isChecked = false;
                }
                try {
                    WireReader(tried).Read<ValueList>();
                } catch (const Error&) {
                    isBuilt = false;
                }
                ASSERT_EQ(isChecked, isBuilt) << "byte " << at << " changed by " << change;
            }
        }
    }
}

TEST(WireTest, ListsCanNotBeNestedWithoutEnd)
{
    const auto isTooDeep = [](const auto& read) {
        try {
            read();
            return false;
        } catch (const Error&) {
            return true;
        }
    };
    int deepest = 0;
    for (int depth = 1; depth < 1000; depth += depth < 60 ? 1 : 100) {
        for (const bool isFilled : {false, true}) {
            auto list = Nested(depth).As<ValueList>();
            for (auto* inner = &list; isFilled && inner;
                 inner = inner->empty() ? nullptr : const_cast<ValueList*>(inner->front().GetIf<ValueList>()))
                inner->push_back(7);
            const auto bytes = Bytes(list);
            const bool isRefused = isTooDeep([&] { WireReader(bytes).ReadListAsBytes(); });
            ASSERT_EQ(isRefused, isTooDeep([&] { WireReader(bytes).Read<ValueList>(); })) << depth;
            deepest = isRefused ? deepest : depth;
        }
    }
    EXPECT_EQ(deepest, 8);
}

TEST(WireTest, FramesAreFoundInAnyPieces)
{
    const auto stream = ToFrame(ToServer::JoinRoom{"Room", "secret"}) + ToFrame(ToServer::LeaveRoom{});
    FrameSplitter cutter(100);
    std::string heard;
    for (const char byte : stream) {
        cutter.Add({&byte, 1});
        while (const auto body = cutter.Next()) {
            ToServer::Messages::Read(*body, [&]<class Message>(const Message& message) {
                if constexpr (std::is_same_v<Message, ToServer::JoinRoom>)
                    heard += message.Name + message.Password;
                else
                    heard += " left";
            });
        }
        cutter.DiscardRead();
    }
    EXPECT_EQ(heard, "Roomsecret left");
    cutter.Add(std::string(4, '\x7f'));
    EXPECT_THROW(cutter.Next(), Error);
}
