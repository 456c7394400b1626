#include "engine/room/wire.h"

#include <bit>

static_assert(std::endian::native == std::endian::little, "Numbers travel with their lowest byte first");

namespace {
/// Calls `visit` with an empty value of the type that stands at `index` among those of `Value`.
template <class Visit>
void VisitType(uint8_t index, Visit visit)
{
    using Types = Value::variant;
    const bool known = [&]<size_t... I>(std::index_sequence<I...>) {
        return (... || (I == index && (visit(std::variant_alternative_t<I, Types>{}), true)));
    }(std::make_index_sequence<std::variant_size_v<Types>>());
    if (!known)
        throw Error("There is no value of type " + std::to_string(index));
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

std::string_view WireReader::Take(size_t count)
{
    if (count > m_Rest.size())
        throw Error("A message ends too early");
    const auto taken = m_Rest.substr(0, count);
    m_Rest.remove_prefix(count);
    return taken;
}

/// Each item takes a byte at least, so a small message can't ask for a huge list.
uint32_t WireReader::ReadCount()
{
    const auto count = Read<uint32_t>();
    if (count > m_Rest.size())
        throw Error("A message ends inside a list");
    return count;
}

void WireReader::Read(bool& flag) { flag = Read<uint8_t>() != 0; }

void WireReader::Read(Value& value)
{
    GoDeeper();
    VisitType(Read<uint8_t>(), [&](auto inner) {
        Read(inner);
        value = std::move(inner);
    });
    --m_Depth;
}

void WireReader::Read(PropertyTable& table)
{
    const auto count = ReadCount();
    for (uint32_t i = 0; i < count; ++i) {
        auto key = Read<std::string>();
        Read(table[std::move(key)]);
    }
}

std::string_view WireReader::ReadUnbuiltList()
{
    const char* start = m_Rest.data();
    SkipList();
    return {start, static_cast<size_t>(m_Rest.data() - start)};
}

void WireReader::SkipList()
{
    const auto count = ReadCount();
    for (uint32_t i = 0; i < count; ++i)
        SkipValue();
}

void WireReader::SkipValue()
{
    GoDeeper();
    VisitType(Read<uint8_t>(), [this]<class T>(const T&) {
        if constexpr (std::is_same_v<T, ValueList>)
            SkipList();
        else if constexpr (std::is_same_v<T, std::string>)
            Take(Read<uint32_t>());
        else if constexpr (requires { typename T::value_type; })
            Take(size_t{ReadCount()} * sizeof(typename T::value_type));
        else
            Read<T>();
    });
    --m_Depth;
}

/// Checking and building count the same way, or one player could send what another can't read.
void WireReader::GoDeeper()
{
    if (++m_Depth > DeepestList)
        throw Error("Lists stand too deep in each other");
}

void WireReader::End() const
{
    if (!m_Rest.empty())
        throw Error("A message goes on after its end");
}

std::optional<std::string_view> FrameCutter::Next()
{
    const auto rest = std::string_view(m_Bytes).substr(m_Read);
    uint32_t length = 0;
    if (rest.size() < sizeof length)
        return std::nullopt;
    std::copy_n(rest.data(), sizeof length, reinterpret_cast<char*>(&length));
    if (length > m_Longest)
        throw Error("A frame of " + std::to_string(length) + " bytes is too long");
    if (rest.size() < sizeof length + length)
        return std::nullopt;
    m_Read += sizeof length + length;
    return rest.substr(sizeof length, length);
}

void FrameCutter::ForgetRead()
{
    m_Bytes.erase(0, m_Read);
    m_Read = 0;
}
