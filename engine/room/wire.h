#pragma once

#include "engine/core/error.h"
#include "engine/room/value.h"

#include <optional>
#include <string_view>
#include <tuple>

// How rooms speak: a frame is the length of its body in four bytes, then the body. Numbers stand in as many bytes as
// they have, lowest first; texts, lists and tables follow their count. A struct travels as its `Fields`, in order.

template <class T>
concept HasFields = requires { T::Fields; };
template <class T>
concept PlainNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;

namespace WireDetail {
/// Stands for a member of any type.
struct Anything {
    template <class T>
    operator T() const;
};
template <class T, class... Members>
constexpr size_t CountMembers()
{
    if constexpr (requires { T{Members{}..., Anything{}}; })
        return CountMembers<T, Members..., Anything>();
    else
        return sizeof...(Members);
}
}

/// How many of a struct's members don't travel. Any other is either in its `Fields`, or nothing compiles.
template <class T>
constexpr size_t MembersKept = 0;

/// Turns values into bytes.
class WireWriter {
public:
    template <PlainNumber T>
    void Write(T number)
    {
        m_Bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    void Write(Vec2 v) { WriteAll(v.x, v.y); }
    void Write(Turn turn) { WriteAll(turn.Degrees, turn.IsMirrored); }
    void Write(std::monostate) {}
    void Write(std::string_view text)
    {
        Write(static_cast<uint32_t>(text.size()));
        m_Bytes.append(text);
    }
    void Write(const std::string& text) { Write(std::string_view(text)); }
    void Write(const Value& value);
    void Write(const PropertyTable& table);
    template <class T>
    void Write(const std::vector<T>& list)
    {
        Write(static_cast<uint32_t>(list.size()));
        for (const auto& item : list)
            Write(item);
    }
    template <class T>
    void Write(const std::optional<T>& value)
    {
        Write(value.has_value());
        if (value)
            Write(*value);
    }
    template <HasFields T>
    void Write(const T& thing)
    {
        std::apply([&](auto... field) { WriteAll(thing.*field...); }, T::Fields);
    }
    /// Bytes that are written already.
    void Append(std::string_view bytes) { m_Bytes.append(bytes); }

    std::string Take() { return std::move(m_Bytes); }

private:
    template <class... T>
    void WriteAll(const T&... values)
    {
        (Write(values), ...);
    }

    std::string m_Bytes;
};

/// Turns bytes from outside into values. Whatever they hold, it reads inside them or raises an error.
class WireReader {
public:
    explicit WireReader(std::string_view bytes) : m_Rest(bytes) {}

    template <class T>
    T Read()
    {
        T value{};
        Read(value);
        return value;
    }
    /// One list of values, checked but not built: what the server hands on without a look inside.
    std::string_view ReadUnbuiltList();
    /// Nothing may follow the last value.
    void End() const;

private:
    static constexpr int DeepestList = 8;

    template <PlainNumber T>
    void Read(T& number)
    {
        std::copy_n(Take(sizeof number).data(), sizeof number, reinterpret_cast<char*>(&number));
    }
    void Read(bool& flag);
    void Read(Vec2& v) { ReadAll(v.x, v.y); }
    void Read(Turn& turn) { ReadAll(turn.Degrees, turn.IsMirrored); }
    void Read(std::monostate&) {}
    void Read(std::string& text) { text = Take(Read<uint32_t>()); }
    void Read(Value& value);
    void Read(PropertyTable& table);
    template <class T>
    void Read(std::vector<T>& list)
    {
        const auto count = ReadCount();
        for (uint32_t i = 0; i < count; ++i)
            Read(list.emplace_back());
    }
    template <class T>
    void Read(std::optional<T>& value)
    {
        if (Read<bool>())
            Read(value.emplace());
    }
    template <HasFields T>
    void Read(T& thing)
    {
        static_assert(std::tuple_size_v<std::remove_cvref_t<decltype(T::Fields)>> + MembersKept<T> == WireDetail::CountMembers<T>());
        std::apply([&](auto... field) { ReadAll(thing.*field...); }, T::Fields);
    }
    template <class... T>
    void ReadAll(T&... values)
    {
        (Read(values), ...);
    }

    std::string_view Take(size_t count);
    uint32_t ReadCount();
    void SkipList();
    void SkipValue();
    void GoDeeper();

    std::string_view m_Rest;
    int m_Depth = 0;
};

/// Finds the frames in what a connection brings, piece by piece.
class FrameCutter {
public:
    explicit FrameCutter(size_t longestFrame) : m_Longest(longestFrame) {}

    void Add(std::string_view bytes) { m_Bytes.append(bytes); }
    /// The next whole frame's body, valid until the next `Add`; none if it isn't all here. One that is too long is an
    /// error as soon as its length is known.
    std::optional<std::string_view> Next();
    /// Gives room for more. Call it when `Next` has returned none.
    void ForgetRead();

private:
    size_t m_Longest;
    std::string m_Bytes;
    size_t m_Read = 0;
};
