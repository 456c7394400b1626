#include "engine/storage/preferences.h"

#include "engine/storage/files.h"
#include "engine/storage/record.h"

#include <map>

namespace {
constexpr const char* FileName = "settings.json";

struct Store {
    std::map<std::string, Json, std::less<>> Values;
    bool HasChanged = false;
    std::optional<Answer<bool>> LastSave;

    bool Take(const std::string& text)
    {
        const auto json = Json::Parse(text);
        const auto* members = json ? json->If<Json::Members>() : nullptr;
        if (members)
            Values.insert(members->begin(), members->end());
        return members != nullptr;
    }

    Store()
    {
        const bool isSaved = Files::Read(FileName, [this](const std::string& text) { return Take(text); });
        HasChanged = !isSaved && !Values.empty();
    }
};

std::unique_ptr<Store>& TheStore()
{
    static std::unique_ptr<Store> store;
    return store;
}

Store& Opened()
{
    if (!TheStore())
        TheStore() = std::make_unique<Store>();
    return *TheStore();
}

template <class T>
T Get(std::string_view key, T otherwise)
{
    const auto& values = Opened().Values;
    if (const auto known = values.find(key); known != values.end())
        Records::Read(known->second, otherwise);
    return otherwise;
}

template <class T>
void Set(std::string_view key, const T& value)
{
    Opened().Values[std::string(key)] = Records::ToJson(value);
    Opened().HasChanged = true;
}
}

bool Preferences::Has(std::string_view key) { return Opened().Values.contains(key); }
int Preferences::GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetText(std::string_view key, std::string otherwise) { return Get(key, std::move(otherwise)); }

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string value) { Set(key, value); }

void Preferences::Remove(std::string_view key)
{
    auto& values = Opened().Values;
    if (const auto known = values.find(key); known != values.end()) {
        values.erase(known);
        Opened().HasChanged = true;
    }
}

void Preferences::RemoveAll()
{
    Opened().Values.clear();
    Opened().HasChanged = true;
}

void Preferences::Advance()
{
    if (TheStore() && (!TheStore()->LastSave || TheStore()->LastSave->IsGiven()))
        SaveChanges();
}

void Preferences::SaveChanges()
{
    if (!TheStore() || !std::exchange(TheStore()->HasChanged, false))
        return;
    TheStore()->LastSave =
        Files::Write(FileName, [values = TheStore()->Values] { return Json{Json::Members(values.begin(), values.end())}.Write(); });
}

void Preferences::Reload()
{
    SaveChanges();
    TheStore().reset();
}
