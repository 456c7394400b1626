#include "engine/storage/preferences.h"

#include "engine/storage/files.h"
#include "engine/storage/record.h"

#include <map>

namespace {
constexpr const char* FileName = "settings.json";

struct Store {
    std::map<std::string, Json, std::less<>> Values;
    bool HasChanged = false;
    std::optional<AsyncResult<bool>> LastSave;

    bool Parse(const std::string& text)
    {
        const auto json = Json::Parse(text);
        const auto* members = json ? json->GetIf<Json::Members>() : nullptr;
        if (members)
            Values.insert(members->begin(), members->end());
        return members != nullptr;
    }

    Store()
    {
        const bool isFileValid = Files::Read(FileName, [this](const std::string& text) { return Parse(text); });
        HasChanged = !isFileValid && !Values.empty();    // values from the previous version of the file must be saved again
    }
};

std::unique_ptr<Store> g_Store;    // null until a preference is needed

/// Returns the store. Reads the file if that hasn't happened yet.
Store& OpenStore()
{
    if (!g_Store)
        g_Store = std::make_unique<Store>();
    return *g_Store;
}

template <class T>
T Get(std::string_view key, T fallback)
{
    T value = std::move(fallback);
    const auto& values = OpenStore().Values;
    if (const auto stored = values.find(key); stored != values.end())
        Records::Read(stored->second, value);    // keeps the fallback if the stored value has another type
    return value;
}

template <class T>
void Set(std::string_view key, const T& value)
{
    auto& store = OpenStore();
    store.Values[std::string(key)] = Records::ToJson(value);
    store.HasChanged = true;
}
}

bool Preferences::Has(std::string_view key) { return OpenStore().Values.contains(key); }
int Preferences::GetInt(std::string_view key, int fallback) { return Get(key, fallback); }
float Preferences::GetFloat(std::string_view key, float fallback) { return Get(key, fallback); }
std::string Preferences::GetText(std::string_view key, std::string fallback) { return Get(key, std::move(fallback)); }

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string value) { Set(key, value); }

void Preferences::Remove(std::string_view key)
{
    auto& store = OpenStore();
    if (const auto stored = store.Values.find(key); stored != store.Values.end()) {
        store.Values.erase(stored);
        store.HasChanged = true;
    }
}

void Preferences::RemoveAll()
{
    auto& store = OpenStore();
    store.Values.clear();
    store.HasChanged = true;
}

void Preferences::Advance()
{
    if (!g_Store)
        return;
    const bool isSaving = g_Store->LastSave && !g_Store->LastSave->IsGiven();
    if (!isSaving)
        SaveChanges();
}

void Preferences::SaveChanges()
{
    if (!g_Store || !g_Store->HasChanged)
        return;
    g_Store->HasChanged = false;
    g_Store->LastSave =
        Files::Write(FileName, [values = g_Store->Values] { return Json{Json::Members(values.begin(), values.end())}.Write(); });
}

void Preferences::Reload()
{
    SaveChanges();
    g_Store.reset();
}
