// Scenes that show all drawings of one kind side by side, so that weak ones stand out: `--scene Sheet_AssaultRifle`. `tools/contact_sheets`
// takes a screenshot of each of them.

#include "content/screens/style.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/scene/scenes.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"

namespace Korvane {
namespace {
struct Entry {
    std::string Name;
    Drawing Picture;
};

/// Shows a grid of drawings. Each cell has one drawing in all of the sizes, side by side, with its name below.
void AddSheet(SceneBuilder& scene, const std::vector<Entry>& entries, std::span<const Vec2> sizes)
{
    auto& screen = scene.Add("Sheet");
    screen.Add<ScreenLayer>();
    auto& background = screen.AddChild("Ground");
    background.Add<Area>(Margins(0));
    background.Add<Image>(Style::PictureColor);
    constexpr float NameHeight = 26, SideMargin = 6;
    Vec2 cell{2 * SideMargin, NameHeight};    // has room for all sizes side by side, and for the name below them
    for (const Vec2 size : sizes)
        cell = {cell.x + size.x, std::max(cell.y, size.y + NameHeight)};
    auto& grid = background.AddChild("Grid");
    grid.Add<Area>(Margins(16));
    grid.Add<GridLayout>(cell, Vec2{4, 4});
    for (const auto& entry : entries) {
        auto& box = grid.AddChild(entry.Name);
        box.Add<Area>(cell);
        float x = SideMargin;
        for (const Vec2 size : sizes) {
            Style::AddImage(box, "Picture", entry.Picture, {Anchor::TopLeft, {x, 0}, size});
            x += size.x;
        }
        Style::AddText(box, "Name", entry.Name, 13, Style::MutedColor, {Anchor::AlongBottom, {0, 0}, {0, 20}}, TextAlign::Center);
    }
}

std::vector<Entry> FindItems(const std::function<bool(const ItemEntry&)>& isWanted)
{
    std::vector<Entry> entries;
    for (const auto& item : Items()) {
        if (!isWanted(item) || item.Value == Equipment::Weapon_Zombie)    // the zombie's "weapon" has no drawing
            continue;
        const auto nameWithoutKind = item.Name.substr(item.Name.find('_') + 1);    // "Weapon_AK47" becomes "AK47"
        entries.push_back({std::string(nameWithoutKind), ItemIcon(item)});
    }
    return entries;
}

/// Registers the scenes. This variable only exists so that the function runs when the program starts.
const bool AreRegistered = [] {
    // Sizes of the pictures, for `AddSheet`.
    static constexpr Vec2 weapons[] = {{190, 74}}, icons[] = {{48, 48}, {128, 128}}, gear[] = {{110, 100}};
    static constexpr Vec2 large[] = {{360, 230}}, cards[] = {{240, 135}}, props[] = {{170, 150}};
    using enum Weapon::WeaponType;
    for (const auto type : {Pistol, Revolver, MachinePistol, SMG, AssaultRifle, LMG, Shotgun, DMR, SniperRifle, GrenadeLauncher,
                            RocketLauncher, HeavyWeapon, HealingWeapon, FlameWeapon, Uncategorized}) {
        SceneContent("Sheet_" + EnumName(type), [type](SceneBuilder& scene) {
            AddSheet(scene, FindItems([type](const ItemEntry& item) { return item.Kind == ItemKind::Weapon && item.Type == type; }),
                     weapons);
        });
    }
    SceneContent("Sheet_Gadgets", [](SceneBuilder& scene) {
        AddSheet(scene, FindItems([](const ItemEntry& item) { return item.Kind == ItemKind::WeaponGadget; }), gear);
    });
    SceneContent("Sheet_Gear", [](SceneBuilder& scene) {
        AddSheet(scene, FindItems([](const ItemEntry& item) { return item.Kind == ItemKind::Hat || item.Kind == ItemKind::Back; }), gear);
    });
    // Character gadgets have several levels. The sheet only shows the first one.
    SceneContent("Sheet_Icons", [](SceneBuilder& scene) {
        AddSheet(scene, FindItems([](const ItemEntry& item) {
                     return item.Kind != ItemKind::Weapon && item.Kind != ItemKind::WeaponGadget && item.Kind != ItemKind::Hat &&
                            item.Kind != ItemKind::Back && item.Level <= 1;
                 }),
                 icons);
    });
    struct Folder {
        const char *Sheet, *Name;
        std::span<const Vec2> Sizes;
    };
    for (const auto& folder :
         {Folder{"Sheet_Vehicles", "vehicles/", large}, Folder{"Sheet_Modes", "icons/modes/", cards},
          Folder{"Sheet_Props", "props/", props}, Folder{"Sheet_Furniture", "furniture/", props}, Folder{"Sheet_Shops", "shops/", large},
          Folder{"Sheet_Bases", "bases/", large}, Folder{"Sheet_Landmarks", "landmarks/", props},
          Folder{"Sheet_Perks", "icons/perks/", icons}, Folder{"Sheet_Abilities", "icons/abilities/", icons},
          Folder{"Sheet_Skills", "icons/skills/", icons}, Folder{"Sheet_WarShop", "icons/war_shop/", icons}}) {
        SceneContent(folder.Sheet, [folder](SceneBuilder& scene) {
            std::vector<Entry> entries;
            for (const auto& name : Drawing::Names(folder.Name))
                entries.push_back({name.substr(name.rfind('/') + 1), Drawing(name)});
            AddSheet(scene, entries, folder.Sizes);
        });
    }
    return true;
}();
}
}
