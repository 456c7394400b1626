#pragma once

#include "engine/storage/files.h"
#include "game/frame/stored_text.h"

#include <functional>

namespace Korvane {
/// A record with a file of its own. A damaged file is set aside: then the one before it counts, and without that a new
/// record.
template <class T>
class StoredRecord {
public:
    StoredRecord(std::string file, std::function<T()> makeNew) : m_File(std::move(file)), m_MakeNew(std::move(makeNew)) {}

    T& Value() { return m_Value; }

    /// Reads it, or begins a new one.
    void Open()
    {
        m_Value = m_MakeNew();
        if (!Files::Read(m_File, [this](const std::string& line) { return Read(line); }))
            Save();
    }

    /// Costs a copy: the writing thread does the rest.
    void Save() const
    {
        Files::Write(m_File, [value = m_Value] { return StoredText::Close(value) + "\n"; });
    }

private:
    bool Read(const std::string& line)
    {
        auto value = StoredText::Open<T>(line);
        if (value)
            m_Value = std::move(*value);
        return value.has_value();
    }

    std::string m_File;
    std::function<T()> m_MakeNew;
    T m_Value;
};
}
