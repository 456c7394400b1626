#pragma once

#include "engine/storage/files.h"
#include "game/frame/stored_text.h"

#include <functional>

namespace Korvane {
/// A record that is stored in a file of its own. If the file is damaged, its previous version is read instead.
template <class T>
class StoredRecord {
public:
    StoredRecord(std::string file, std::function<T()> makeNew) : m_File(std::move(file)), m_MakeNew(std::move(makeNew)) {}

    T& Value() { return m_Value; }

    /// Reads the record. If no version of the file can be read, starts with a new record.
    void Open()
    {
        m_Value = m_MakeNew();
        const bool isFileUpToDate = Files::Read(m_File, [this](const std::string& line) { return TryRead(line); });
        if (!isFileUpToDate)
            Save();
    }

    /// Copies the record; another thread encrypts and writes it.
    void Save() const
    {
        Files::Write(m_File, [value = m_Value] { return StoredText::Encrypt(value) + "\n"; });
    }

private:
    bool TryRead(const std::string& line)
    {
        auto value = StoredText::Decrypt<T>(line);
        if (value)
            m_Value = std::move(*value);
        return value.has_value();
    }

    std::string m_File;
    std::function<T()> m_MakeNew;
    T m_Value;
};
}
