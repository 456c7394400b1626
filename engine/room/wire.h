#pragma once

#include "engine/core/error.h"
#include "engine/room/value.h"

#include <optional>
#include <string_view>
#include <tuple>

// The binary format of the messages between clients and servers. A frame is the length of its body in four bytes, then the body.
// Numbers are little-endian. Texts, lists and tables begin with their number of bytes or items. A struct is written as the values of its
// `Fields`, in that order and without names.

template <class T>
concept HasFields = requires { T::Fields; };
template <class T>
concept PlainNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;

namespace WireDetail {
/// Converts to any type, so that `CountMembers` can initialize members without knowing their types.
struct Anything {
    template <class T>
    operator T() const;
};
/// Returns the number of a struct's members, which is the greatest number of values that can initialize it.
template <class T, class... Members>
constexpr size_t CountMembers()
{
    if constexpr (requires { T{Members{}..., Anything{}}; })
        return CountMembers<T, Members..., Anything>();
    else
        return sizeof...(Members);
}
}

/// The number of a struct's members that are deliberately missing in its `Fields`, so that they aren't sent. If another member is missing
/// there, the program doesn't compile.
template <class T>
constexpr size_t UnsentMembers = 0;

/// Converts values to bytes.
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
    void Write(const T& record)
    {
        std::apply([&](auto... field) { WriteAll(record.*field...); }, T::Fields);
    }
    /// Adds bytes that are in this format already.
    void Append(std::string_view bytes) { m_Bytes.append(bytes); }

    /// Returns all bytes. Don't use the writer afterwards.
    std::string Take() { return std::move(m_Bytes); }

private:
    template <class... T>
    void WriteAll(const T&... values)
    {
        (Write(values), ...);
    }

    std::string m_Bytes;
};

/// Converts received bytes to values. Raises an error if the bytes are invalid, and never reads beyond their end.
class WireReader {
public:
    explicit WireReader(std::string_view bytes) : m_Unread(bytes) {}

    template <class T>
    T Read()
    {
        T value{};
        Read(value);
        return value;
    }
    /// Reads a `ValueList`, but returns its bytes instead of creating the values. The server passes such lists on to other players.
    std::string_view ReadListAsBytes();
    /// Raises an error if there are unread bytes.
    void ExpectEnd() const;

private:
    static constexpr int MaxDepth = 8;    // how many values can be nested in each other

    template <PlainNumber T>
    void Read(T& number)
    {
        std::copy_n(TakeBytes(sizeof number).data(), sizeof number, reinterpret_cast<char*>(&number));
    }
    void Read(bool& flag);
    void Read(Vec2& v) { ReadAll(v.x, v.y); }
    void Read(Turn& turn) { ReadAll(turn.Degrees, turn.IsMirrored); }
    void Read(std::monostate&) {}
    void Read(std::string& text) { text = TakeBytes(Read<uint32_t>()); }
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
    void Read(T& record)
    {
        constexpr size_t SentMembers = std::tuple_size_v<std::remove_cvref_t<decltype(T::Fields)>>;
        static_assert(SentMembers + UnsentMembers<T> == WireDetail::CountMembers<T>(),
                      "A member is missing in `Fields`. If it shouldn't be sent, count it in `UnsentMembers`");
        std::apply([&](auto... field) { ReadAll(record.*field...); }, T::Fields);
    }
    template <class... T>
    void ReadAll(T&... values)
    {
        (Read(values), ...);
    }

    std::string_view TakeBytes(size_t count);
    uint32_t ReadCount();
    void SkipList();
    void SkipValue();
    void EnterValue();
    void LeaveValue() { --m_Depth; }

    std::string_view m_Unread;
    int m_Depth = 0;    // how many values, nested in each other, are being read
};

/// Splits the bytes that a connection receives into frames. The bytes may arrive in pieces of any size.
class FrameSplitter {
public:
    explicit FrameSplitter(size_t maxFrameBytes) : m_MaxFrameBytes(maxFrameBytes) {}

    void Add(std::string_view bytes) { m_Bytes.append(bytes); }
    /// Returns the body of the next frame, or `nullopt` if the frame isn't complete yet. The body is valid until `Add` or `DiscardRead` is
    /// called. Raises an error if the frame is too long, even before the frame is complete.
    std::optional<std::string_view> Next();
    /// Frees the memory of the frames that `Next` has returned.
    void DiscardRead();

private:
    size_t m_MaxFrameBytes;
    std::string m_Bytes;
    size_t m_ReadBytes = 0;    // how many of `m_Bytes` belong to frames that `Next` has returned
};
