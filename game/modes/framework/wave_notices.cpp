#include "game/modes/framework/wave_notices.h"

#include "engine/core/text_format.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::WaveNotices {
namespace {
constexpr float FightSeconds = 3, FightTextSeconds = 2;
}

Routine CoStart(int wave, int seconds)
{
    auto& display = InGameUIManager::Instance();
    for (int left = seconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        display.ShowETAText(FormatText(LanguageManager::Data().game.waveInbound, wave, left));
        co_await Seconds(1);
    }
    display.ShowETAText(LanguageManager::Data().game.fight, FightSeconds + FightTextSeconds);
    AudioManager::PlaySound(Sound("WaveStartSound"));
    co_await Seconds(FightSeconds);
}

void ShowComplete(int wave)
{
    AudioManager::PlaySound(Sound("WaveCompleteSound"));
    InGameUIManager::Instance().ShowETAText(FormatText(LanguageManager::Data().game.waveCompleted, wave));
}

Routine CoPrepareNext(int seconds)
{
    for (int left = seconds; left > 0; --left) {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        InGameUIManager::Instance().ShowETAText(FormatText(LanguageManager::Data().game.prepareNextFight, left));
        co_await Seconds(1);
    }
}
}
