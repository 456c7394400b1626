#include "game/equipment/prefab_manager.h"
#include "game/equipment/sprite_manager.h"
#include "tests/scene_test.h"

using namespace Korvane;

namespace {
using enum Equipment;
using RegistriesTest = SceneTest;
}

TEST_F(RegistriesTest, WeaponsFindTheTemplateOfTheirName)
{
    CreateObject("Prefabs").Add<PrefabManager>();
    Frames(1);
    const auto& prefabs = PrefabManager::Instance();
    std::vector<std::unique_ptr<Template>> made;
    for (const auto* name : {"Weapon_SAMTurret", "WeaponGadget_UnderBarrelGP25", "Weapon_K11SubWeapon"}) {
        if (!Template::Find(name))
            made.push_back(std::make_unique<Template>(name, [](SceneObject&) {}));
        EXPECT_EQ(prefabs.GetWeaponByEquipment(*EnumValue<Equipment>(name))->Name(), name);
    }
    for (const Equipment item : {None, WeaponGadget_Silencer, Hat_Cowboy, static_cast<Equipment>(1037)})
        EXPECT_THROW(prefabs.GetWeaponByEquipment(item), Error) << EnumName(item);
}

TEST_F(RegistriesTest, PicturesStandForTheirKind)
{
    CreateObject("Sprites").Add<SpriteManager>();
    Frames(1);
    const auto& sprites = SpriteManager::Instance();
    EXPECT_EQ(sprites.GetPerkIcon(PerkType::HeavyWeapon), Drawing("icons/perks/heavyweapon"));
    EXPECT_EQ(sprites.GetInGamePerkIcon(PerkType::Shield), Drawing("icons/perks/shield"));
    EXPECT_EQ(sprites.GetAbilityIcon(AbilityType::DelayedResponse), Drawing("icons/abilities/delayedresponse"));
    EXPECT_THROW(sprites.GetPerkIcon(static_cast<PerkType>(22)), Error);
    EXPECT_THROW(sprites.GetInGameAbilityIcon(static_cast<AbilityType>(10)), Error);

    EXPECT_EQ(sprites.GetGrenadeSprite(Grenade_Offensive), Drawing("icons/offensive"));
    EXPECT_TRUE(sprites.GetGrenadeSprite(Grenade_ReactiveArmor).IsNone());
    EXPECT_THROW(sprites.GetGrenadeSprite(Weapon_Glock17), Error);
    EXPECT_EQ(sprites.GetShieldSprite(Shield_StunShield), Drawing("icons/stunshield"));
    EXPECT_EQ(sprites.GetShieldSprite(None), Drawing("icons/ballisticshield"));

    const std::pair<int, const char*> pings[] = {{-1, "good"}, {50, "good"}, {51, "normal"},   {100, "normal"},
                                                 {101, "bad"}, {150, "bad"}, {151, "very_bad"}};
    for (const auto& [ping, name] : pings)
        EXPECT_EQ(sprites.GetPingIcon(ping), Drawing("icons/ping_" + std::string(name))) << ping;
}
