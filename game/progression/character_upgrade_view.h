#pragma once

#include "game/frame/player_records.h"
#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Label;

namespace Korvane::View {
/// Sells permanent upgrades of the player's character, which apply with every perk.
class CharacterUpgradeView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_StatusText;
    struct Row {
        Ref<Label> NameText, EffectText;
        Ref<Button> BuyCashButton, BuyGoldButton;
    };
    std::map<CharacterUpgradeType, Row> m_Rows;

private:
    void OnInitialized() override;
    void OnShow() override { UpdateTexts(); }
    void OnLanguageChanged(const LanguageScheme&) override { UpdateTexts(); }
    void UpdateTexts();
    void Buy(CharacterUpgradeType type, Currency currency);
};
}
