// All drawings of a kind on one page, to see what is weak: `--scene Sheet_AssaultRifle`. tools/contact_sheets takes the
// pictures of them all.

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

void AddSheet(SceneBuilder& scene, const std::vector<Entry>& entries, std::span<const Vec2> sizes)
{
    auto& screen = scene.Add("Sheet");
    screen.Add<ScreenLayer>();
    auto& ground = screen.AddChild("Ground");
    ground.Add<Area>(Margins(0));
    ground.Add<Image>(Style::Display);
    Vec2 cell{12, 26};
    for (const Vec2 size : sizes)
        cell = {cell.x + size.x, std::max(cell.y, size.y + 26)};
    auto& grid = ground.AddChild("Grid");
    grid.Add<Area>(Margins(16));
    grid.Add<GridLayout>(cell, Vec2{4, 4});
    for (const auto& entry : entries) {
        auto& box = grid.AddChild(entry.Name);
        box.Add<Area>(cell);
        float x = 6;
        for (const Vec2 size : sizes) {
            Style::AddImage(box, "Picture", entry.Picture, {Hang::TopLeft, {x, 0}, size});
            x += size.x;
        }
        Style::AddText(box, "Name", entry.Name, 13, Style::Muted, {Hang::AlongBottom, {0, 0}, {0, 20}})->m_Style.Align = TextAlign::Center;
    }
}

std::vector<Entry> EntriesOf(const std::function<bool(const ItemEntry&)>& belongs)
{
    std::vector<Entry> entries;
    for (const auto& item : Items()) {
        if (belongs(item) && item.Value != Equipment::Weapon_Zombie)
            entries.push_back({std::string(item.Name.substr(item.Name.find('_') + 1)), ItemIcon(item)});
    }
    return entries;
}

const bool AreRegistered = [] {
    static constexpr Vec2 wide[] = {{190, 74}}, icons[] = {{48, 48}, {128, 128}}, worn[] = {{110, 100}};
    using enum Weapon::WeaponType;
    for (const auto type : {Pistol, Revolver, MachinePistol, SMG, AssaultRifle, LMG, Shotgun, DMR, SniperRifle, GrenadeLauncher,
                            RocketLauncher, HeavyWeapon, HealingWeapon, FlameWeapon, Uncategorized}) {
        SceneContent("Sheet_" + EnumName(type), [type](SceneBuilder& scene) {
            AddSheet(scene, EntriesOf([type](const ItemEntry& item) { return item.Kind == ItemKind::Weapon && item.Type == type; }), wide);
        });
    }
    SceneContent("Sheet_Gadgets", [](SceneBuilder& scene) {
        AddSheet(scene, EntriesOf([](const ItemEntry& item) { return item.Kind == ItemKind::WeaponGadget; }), worn);
    });
    SceneContent("Sheet_Gear", [](SceneBuilder& scene) {
        AddSheet(scene, EntriesOf([](const ItemEntry& item) { return item.Kind == ItemKind::Hat || item.Kind == ItemKind::Back; }), worn);
    });
    SceneContent("Sheet_Icons", [](SceneBuilder& scene) {
        AddSheet(scene, EntriesOf([](const ItemEntry& item) {
                     return item.Kind != ItemKind::Weapon && item.Kind != ItemKind::WeaponGadget && item.Kind != ItemKind::Hat &&
                            item.Kind != ItemKind::Back && item.Level <= 1;
                 }),
                 icons);
    });
    struct Folder {
        const char *Sheet, *Name;
        std::span<const Vec2> Sizes;
    };
    static constexpr Vec2 large[] = {{360, 230}}, cards[] = {{240, 135}};
    static constexpr Vec2 things[] = {{170, 150}};
    for (const auto& folder :
         {Folder{"Sheet_Vehicles", "vehicles/", large}, Folder{"Sheet_Modes", "icons/modes/", cards},
          Folder{"Sheet_Props", "props/", things}, Folder{"Sheet_Furniture", "furniture/", things}, Folder{"Sheet_Shops", "shops/", large},
          Folder{"Sheet_Bases", "bases/", large}, Folder{"Sheet_Landmarks", "landmarks/", things},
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
