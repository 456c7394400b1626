#include "engine/room/wire.h"

#include <bit>

static_assert(std::endian::native == std::endian::little, "Numbers are sent in little-endian order, as they lie in memory");

namespace {
/// Calls `visit` with an empty value of the type that has this index in the variant `Value`.
template <size_t Candidate = 0, class Visit>
void VisitType(uint8_t index, const Visit& visit)
{
    if constexpr (Candidate == std::variant_size_v<Value::variant>)
        throw Error("There is no value of type " + std::to_string(index));
    else if (index == Candidate)
        visit(std::variant_alternative_t<Candidate, Value::variant>{});
    else
        VisitType<Candidate + 1>(index, visit);    // tries the next type
}
}

void WireWriter::Write(const Value& value)
{
    Write(static_cast<uint8_t>(value.index()));
    std::visit([this](const auto& inner) { Write(inner); }, static_cast<const Value::variant&>(value));
}

void WireWriter::Write(const PropertyTable& table)
{
    Write(static_cast<uint32_t>(table.size()));
    for (const auto& [key, value] : table)
        WriteAll(key, value);
}

std::string_view WireReader::TakeBytes(size_t count)
{
    if (count > m_Unread.size())
        throw Error("A message ends too early");
    const auto taken = m_Unread.substr(0, count);
    m_Unread.remove_prefix(count);
    return taken;
}

/// Reads the number of items in a list or table.
uint32_t WireReader::ReadCount()
{
    const auto count = Read<uint32_t>();
    const size_t maxCount = m_Unread.size();    // each item has at least one byte
    if (count > maxCount)
        throw Error("A message ends inside a list");
    return count;
}

void WireReader::Read(bool& flag) { flag = Read<uint8_t>() != 0; }

/// Reads a value of any type: first the index of its type, then its content.
void WireReader::Read(Value& value)
{
    EnterValue();    // raises an error if lists are nested too deeply
    const auto typeIndex = Read<uint8_t>();
    VisitType(typeIndex, [&](auto content) {    // `content` is an empty value of the right type
        Read(content);
        value = std::move(content);
    });
    LeaveValue();
}

void WireReader::Read(PropertyTable& table)
{
    const auto count = ReadCount();
    for (uint32_t i = 0; i < count; ++i) {
        auto key = Read<std::string>();
        Read(table[std::move(key)]);
    }
}

std::string_view WireReader::ReadListAsBytes()
{
    const auto unreadBefore = m_Unread;
    SkipList();
    return unreadBefore.substr(0, unreadBefore.size() - m_Unread.size());
}

void WireReader::SkipList()
{
    const auto count = ReadCount();
    for (uint32_t i = 0; i < count; ++i)
        SkipValue();
}

/// Checks a value without creating it, and moves on to the next one.
void WireReader::SkipValue()
{
    EnterValue();    // raises an error if lists are nested too deeply
    const auto typeIndex = Read<uint8_t>();
    VisitType(typeIndex, [this]<class T>(const T&) {
        if constexpr (std::is_same_v<T, ValueList>)
            SkipList();
        else if constexpr (std::is_same_v<T, std::string>)
            TakeBytes(Read<uint32_t>());
        else if constexpr (requires { typename T::value_type; })    // a list whose items all have the same size
            TakeBytes(size_t{ReadCount()} * sizeof(typename T::value_type));
        else
            Read<T>();    // a small value, such as a number
    });
    LeaveValue();
}

/// Limits how deeply lists are nested. Called for values that are read and for those that are skipped. So the server refuses exactly the
/// lists that a client couldn't read.
void WireReader::EnterValue()
{
    ++m_Depth;
    if (m_Depth > MaxDepth)
        throw Error("Lists are nested too deeply");
}

void WireReader::ExpectEnd() const
{
    if (!m_Unread.empty())
        throw Error("A message goes on after its end");
}

/// Returns the body of the next frame, or `nullopt` if not all of it has arrived. In front of each body stands its length, in 4 bytes.
std::optional<std::string_view> FrameSplitter::Next()
{
    const auto unread = std::string_view(m_Bytes).substr(m_ReadBytes);
    uint32_t length = 0;
    if (unread.size() < sizeof length)
        return std::nullopt;
    std::copy_n(unread.data(), sizeof length, reinterpret_cast<char*>(&length));
    if (length > m_MaxFrameBytes)
        throw Error("A frame of " + std::to_string(length) + " bytes is too long");
    if (unread.size() < sizeof length + length)
        return std::nullopt;
    m_ReadBytes += sizeof length + length;
    return unread.substr(sizeof length, length);
}

void FrameSplitter::DiscardRead()
{
    m_Bytes.erase(0, m_ReadBytes);
    m_ReadBytes = 0;
}
