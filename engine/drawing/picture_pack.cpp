#include "engine/drawing/picture_pack.h"

#include "engine/core/error.h"

#include <cstring>
#include <fstream>
#include <type_traits>

namespace {
constexpr uint32_t Magic = 0x31504b56;    // "VKP1"

class Writer {
public:
    explicit Writer(const std::string& path) : m_File(path, std::ios::binary) {}

    template <class T>
        requires std::is_trivially_copyable_v<T>
    void Put(const T& value)
    {
        m_File.write(reinterpret_cast<const char*>(&value), sizeof value);
    }
    template <class T>
    void PutAll(const T& values)
    {
        Put(static_cast<uint32_t>(values.size()));
        m_File.write(reinterpret_cast<const char*>(values.data()), static_cast<std::streamsize>(values.size() * sizeof values[0]));
    }
    bool Finish() { return static_cast<bool>(m_File.flush()); }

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
    template <class T>
    T TakeAll()
    {
        T values;
        const size_t count = Take<uint32_t>();
        const size_t size = count * sizeof values[0];
        const char* from = Next(size);
        values.resize(count);
        std::memcpy(static_cast<void*>(values.data()), from, size);
        return values;
    }

private:
    const char* Next(size_t size)
    {
        if (size > m_Bytes.size() - m_At)
            throw Error("The pack of drawings is cut off");
        m_At += size;
        return m_Bytes.data() + m_At - size;
    }

    std::string m_Bytes;
    size_t m_At = 0;
};
}

void PicturePack::Write(const std::string& path, const Pictures& pictures)
{
    Writer file(path);
    file.Put(Magic);
    file.Put(static_cast<uint32_t>(pictures.size()));
    for (const auto& [name, picture] : pictures) {
        file.PutAll(name);
        file.Put(picture.Frame);
        file.Put(static_cast<uint32_t>(picture.Points.size()));
        for (const auto& [point, place] : picture.Points) {
            file.PutAll(point);
            file.Put(place);
        }
        file.Put(static_cast<uint32_t>(picture.Parts.size()));
        for (const auto& part : picture.Parts) {
            file.PutAll(part.Name);
            file.Put(part.Shape.Bounds);
            file.PutAll(part.Shape.Vertices);
            file.PutAll(part.Shape.Triangles);
        }
    }
    if (!file.Finish())
        throw Error("Can't write " + path);
}

PicturePack::Pictures PicturePack::Read(const std::string& path)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string bytes(file ? static_cast<size_t>(file.tellg()) : 0, 0);
    if (!file.seekg(0).read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        throw Error("Can't read " + path);
    Reader reader(std::move(bytes));
    if (reader.Take<uint32_t>() != Magic)
        throw Error(path + " is no pack of drawings");
    Pictures pictures;
    for (auto left = reader.Take<uint32_t>(); left > 0; --left) {
        const auto name = reader.TakeAll<std::string>();
        Picture picture;
        picture.Frame = reader.Take<Rect>();
        for (auto points = reader.Take<uint32_t>(); points > 0; --points) {
            const auto point = reader.TakeAll<std::string>();
            picture.Points[point] = reader.Take<Vec2>();
        }
        picture.Parts.resize(reader.Take<uint32_t>());
        for (auto& part : picture.Parts) {
            part.Name = reader.TakeAll<std::string>();
            part.Shape.Bounds = reader.Take<Rect>();
            part.Shape.Vertices = reader.TakeAll<std::vector<Mesh::Vertex>>();
            part.Shape.Triangles = reader.TakeAll<std::vector<uint16_t>>();
        }
        pictures.emplace_hint(pictures.end(), name, std::move(picture));
    }
    return pictures;
}
