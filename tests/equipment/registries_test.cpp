#include "game/equipment/sprite_manager.h"
#include "game/kinds/items.h"
#include "tests/scene_test.h"

using namespace Korvane;

namespace {
using enum Equipment;
}

TEST(SpriteManager, PicturesStandForTheirKind)
{
    EXPECT_EQ(SpriteManager::GetPerkIcon(PerkType::HeavyWeapon), Drawing("icons/perks/heavyweapon"));
    EXPECT_EQ(SpriteManager::GetPerkIcon(PerkType::Shield), Drawing("icons/perks/shield"));
    EXPECT_EQ(SpriteManager::GetAbilityIcon(AbilityType::DelayedResponse), Drawing("icons/abilities/delayedresponse"));
    EXPECT_THROW(SpriteManager::GetPerkIcon(static_cast<PerkType>(99)), Error);
    EXPECT_THROW(SpriteManager::GetAbilityIcon(static_cast<AbilityType>(10)), Error);

    EXPECT_EQ(SpriteManager::GetShieldSprite(Shield_StunShield), Drawing("icons/stunshield"));
    EXPECT_EQ(SpriteManager::GetShieldSprite(None), Drawing("icons/ballisticshield"));

    const std::pair<int, const char*> pings[] = {{-1, "good"}, {50, "good"}, {51, "normal"},   {100, "normal"},
                                                 {101, "bad"}, {150, "bad"}, {151, "very_bad"}};
    for (const auto& [ping, name] : pings)
        EXPECT_EQ(SpriteManager::GetPingIcon(ping), Drawing("icons/ping_" + std::string(name))) << ping;
}
