#include "game/equipment/item_drawings.h"

#include "game/equipment/item_table.h"

namespace Korvane {
namespace {
/// The item's name without its first word, in lower case.
std::string ShortName(const Item& item)
{
    std::string name(item.Name.substr(item.Name.find('_') + 1));
    if (item.Level > 0)
        name.pop_back();    // all levels look alike
    if (name.ends_with("AmmoBoxHMG"))
        name.resize(name.size() - 3);
    std::ranges::transform(name, name.begin(), [](char letter) { return static_cast<char>(std::tolower(letter)); });
    return name;
}
}

Drawing ItemIcon(const Item& item) { return Drawing("icons/" + ShortName(item)); }
Drawing ItemInHand(const Item& item) { return Drawing("weapons/" + ShortName(item)); }
}
