#include "game/player/emotes.h"

#include "engine/core/time.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/player/shield_ability.h"

namespace Korvane {
namespace {
constexpr float CooldownSeconds = 4;

struct Emote {
    Equipment Item;
    HumanoidAnimation Animation;
};
// clang-format off
constexpr Emote AllEmotes[] = {
    {Equipment::Emotes_Handstand, HumanoidAnimation::EmotesHandstand},       {Equipment::Emotes_SquatDance, HumanoidAnimation::EmotesSquatDance},
    {Equipment::Emotes_Surveillance, HumanoidAnimation::EmotesSurveillance}, {Equipment::Emotes_YouAreDead, HumanoidAnimation::EmotesYouAreDead},
    {Equipment::Emotes_Flex, HumanoidAnimation::EmotesFlex},                 {Equipment::Emotes_Salute, HumanoidAnimation::EmotesSalute},
    {Equipment::Emotes_Rocky, HumanoidAnimation::EmotesRocky},               {Equipment::Emotes_TBOI, HumanoidAnimation::EmotesTBOI},
    {Equipment::Emotes_Pushup, HumanoidAnimation::EmotesPushup},             {Equipment::Emotes_HighReady, HumanoidAnimation::EmotesHighReady},
};
// clang-format on
}

void Emotes::OnCreate() { m_Player = Get<PlayerController>(); }

void Emotes::Play()
{
    const Equipment equippedEmote = m_Player->m_Kit.Loadout.Emotes;
    const auto* emote = std::ranges::find(AllEmotes, equippedEmote, &Emote::Item);
    if (emote == std::end(AllEmotes))
        return;
    auto& animation = m_Player->HumanoidAnimationController();
    m_IsPlaying = true;
    m_Time = 0;
    // The emote ends when `m_Time` has reached the length of the animation.
    m_EndTime = animation.Animator().ClipLength(EnumName(emote->Animation));
    Get<ShieldAbility>()->MoveToBack();    // moves the shield away, because the hands must be free
    animation.PlayFullbodyAnimation(emote->Animation);
    m_CoCooldown = Start(CoCooldown());
}

Routine Emotes::CoCooldown()
{
    InGameUIManager::Instance().DisplayEmotesCooldown(CooldownSeconds);
    co_await Seconds(CooldownSeconds);
}

void Emotes::UpdateTime()
{
    m_Time += Time::Delta();
    if (m_Time >= m_EndTime)
        Finish();
}

/// Ends the emote, if one plays. Lets the character hold the weapon again, and the shield, if there is one.
void Emotes::Finish()
{
    if (!m_IsPlaying)
        return;
    m_IsPlaying = false;
    Get<ShieldAbility>()->MoveToHand();
    if (m_Player->CurrentWeapon())
        m_Player->HumanoidAnimationController().SetWeaponStandAnimation(*m_Player->CurrentWeapon());
}
}
