#include "game/player/emotes.h"

#include "engine/core/time.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/equipment/item_table.h"
#include "game/player/player_controller.h"
#include "game/player/shield_ability.h"

namespace Korvane {
namespace {
constexpr float LockSeconds = 4;

struct Emote {
    Equipment Item;
    HumanoidAnimation Animation;
    float Length;    // seconds
};
constexpr Emote AllEmotes[] = {
    {Equipment::Emotes_Handstand, HumanoidAnimation::EmotesHandstand, 3.917f},
    {Equipment::Emotes_SquatDance, HumanoidAnimation::EmotesSquatDance, 2.833f},
    {Equipment::Emotes_Surveillance, HumanoidAnimation::EmotesSurveillance, 4},
    {Equipment::Emotes_YouAreDead, HumanoidAnimation::EmotesYouAreDead, 1.917f},
    {Equipment::Emotes_Flex, HumanoidAnimation::EmotesFlex, 2.65f},
    {Equipment::Emotes_Salute, HumanoidAnimation::EmotesSalute, 3},
    {Equipment::Emotes_Rocky, HumanoidAnimation::EmotesRocky, 3.7f},
    {Equipment::Emotes_TBOI, HumanoidAnimation::EmotesTBOI, 4},
    {Equipment::Emotes_Pushup, HumanoidAnimation::EmotesPushup, 5.367f},
    {Equipment::Emotes_HighReady, HumanoidAnimation::EmotesHighReady, 5},
};

const Emote* Find(Equipment item)
{
    for (const auto& emote : AllEmotes) {
        if (emote.Item == item)
            return &emote;
    }
    Log::Error("Invalid Emotes:" + EnumName(item));
    return nullptr;
}
}

HumanoidAnimation Emotes::GetEmotesAnimation(Equipment emote)
{
    const auto* known = emote == Equipment::None ? nullptr : Find(emote);
    return known ? known->Animation : HumanoidAnimation::Idle;
}

float Emotes::GetEmotesAnimationLength(Equipment emote)
{
    const auto* known = Find(emote);
    return known ? known->Length : 0;
}

void Emotes::OnCreate() { m_Player = Get<PlayerController>(); }

void Emotes::Play()
{
    const auto emote = m_Player->m_Kit.Loadout.Emotes;
    if (emote == Equipment::None)
        return;
    m_IsPlaying = true;
    m_Time = 0;
    m_EndTime = GetEmotesAnimationLength(emote);
    Get<ShieldAbility>()->CarryInHand(false);
    m_Player->HumanoidAnimationController().PlayFullbodyAnimation(GetEmotesAnimation(emote));
    m_CoLock = Start(CoLock());
}

Routine Emotes::CoLock()
{
    InGameUIManager::Instance().DisplayEmotesCooltime(LockSeconds);
    co_await Seconds(LockSeconds);
}

void Emotes::HandleTime()
{
    m_Time += Time::Delta();
    if (m_Time >= m_EndTime)
        Finish();
}

void Emotes::Finish()
{
    if (!std::exchange(m_IsPlaying, false))
        return;
    Get<ShieldAbility>()->CarryInHand(true);
    if (m_Player->CurrentWeapon())
        m_Player->HumanoidAnimationController().SetWeaponStandAnimation(*m_Player->CurrentWeapon());
}
}
