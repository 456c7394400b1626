#include "engine/drawing/picture_pack.h"

#include "engine/core/error.h"

#include <cstring>
#include <fstream>
#include <type_traits>

namespace {
constexpr uint32_t Magic = 0x31504b56;    // the file begins with "VKP1"

class Writer {
public:
    explicit Writer(const std::string& path) : m_File(path, std::ios::binary) {}

    template <class T>
        requires std::is_trivially_copyable_v<T>
    void Put(const T& value)
    {
        m_File.write(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void PutText(const std::string& text) { PutList(text); }
    /// Writes the number of the list's elements, and then the elements.
    template <class T>
    void PutList(const T& values)
    {
        Put(static_cast<uint32_t>(values.size()));
        m_File.write(reinterpret_cast<const char*>(values.data()), static_cast<std::streamsize>(values.size() * sizeof values[0]));
    }
    /// Returns whether the whole file has been written.
    bool TryFinish() { return static_cast<bool>(m_File.flush()); }

private:
    std::ofstream m_File;
};

class Reader {
public:
    explicit Reader(std::string bytes) : m_Bytes(std::move(bytes)) {}

    template <class T>
    T Take()
    {
        T value;
        std::memcpy(static_cast<void*>(&value), Next(sizeof value), sizeof value);
        return value;
    }
    std::string TakeText() { return TakeList<std::string>(); }
    /// Reads what `Writer::PutList` has written.
    template <class T>
    T TakeList()
    {
        T values;
        const size_t count = Take<uint32_t>();
        const size_t size = count * sizeof values[0];
        const char* from = Next(size);    // raises an error if a damaged file has a huge `count`, before memory is allocated for it
        values.resize(count);
        std::memcpy(static_cast<void*>(values.data()), from, size);
        return values;
    }

private:
    /// Returns the next bytes and goes on after them. Raises an error if the file ends before.
    const char* Next(size_t size)
    {
        if (size > m_Bytes.size() - m_Position)
            throw Error("The pack of drawings is cut off");
        const char* const bytes = m_Bytes.data() + m_Position;
        m_Position += size;
        return bytes;
    }

    std::string m_Bytes;
    size_t m_Position = 0;
};
}

void PicturePack::Write(const std::string& path, const Pictures& pictures)
{
    Writer file(path);
    file.Put(Magic);
    file.Put(static_cast<uint32_t>(pictures.size()));
    for (const auto& [name, picture] : pictures) {
        file.PutText(name);
        file.Put(picture.Frame);
        file.Put(static_cast<uint32_t>(picture.Points.size()));
        for (const auto& [point, position] : picture.Points) {
            file.PutText(point);
            file.Put(position);
        }
        file.Put(static_cast<uint32_t>(picture.Parts.size()));
        for (const auto& part : picture.Parts) {
            file.PutText(part.Name);
            file.Put(part.Shape.Bounds);
            file.PutList(part.Shape.Vertices);
            file.PutList(part.Shape.Triangles);
        }
    }
    if (!file.TryFinish())
        throw Error("Can't write " + path);
}

PicturePack::Pictures PicturePack::Read(const std::string& path)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);    // opened at its end, so `tellg` is its size
    std::string bytes(file ? static_cast<size_t>(file.tellg()) : 0, 0);
    if (!file.seekg(0).read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        throw Error("Can't read " + path);
    Reader reader(std::move(bytes));
    if (reader.Take<uint32_t>() != Magic)
        throw Error(path + " isn't a pack of drawings");
    Pictures pictures;
    for (auto picturesLeft = reader.Take<uint32_t>(); picturesLeft > 0; --picturesLeft) {
        const auto name = reader.TakeText();
        Picture picture;
        picture.Frame = reader.Take<Rect>();
        for (auto pointsLeft = reader.Take<uint32_t>(); pointsLeft > 0; --pointsLeft) {
            const auto point = reader.TakeText();
            picture.Points[point] = reader.Take<Vec2>();
        }
        picture.Parts.resize(reader.Take<uint32_t>());
        for (auto& part : picture.Parts) {
            part.Name = reader.TakeText();
            part.Shape.Bounds = reader.Take<Rect>();
            part.Shape.Vertices = reader.TakeList<std::vector<Mesh::Vertex>>();
            part.Shape.Triangles = reader.TakeList<std::vector<uint16_t>>();
        }
        // The file is sorted by name, so each picture belongs at the end.
        pictures.emplace_hint(pictures.end(), name, std::move(picture));
    }
    return pictures;
}
