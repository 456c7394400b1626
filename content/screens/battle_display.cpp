#include "content/screens/battle_display.h"

#include "content/screens/battle_chat.h"
#include "content/screens/battle_controls.h"
#include "content/screens/pause_menu.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/battle/border_glow.h"
#include "game/battle/display_chat.h"
#include "game/battle/display_effects.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/player_indicator.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr int DisplayId = 2;    // network id; has to be the same on all machines
constexpr float SideMargin = 28, TopPanelHeight = 64, AbilityIconSize = 40;
constexpr float ColumnGap = 8, TopWidth = 840, LeftWidth = 480, RightWidth = 400, SmallPanelWidth = 336;
constexpr const char* ModeColumn = "OfMode";    // name of the object that `AddSpaceForMode` adds

Ref<Label> AddCenteredText(SceneObject& parent, float size = LabelSize)
{
    const auto text = AddText(parent, "Text", "", size, LightColor, Margins(16, 0), TextAlign::Center);
    text->m_MinSize = SmallSize;
    return text;
}

SceneObject& AddDisplayColumn(SceneObject& parent, const char* name, Anchor corner, float sideMargin, float width, ListLayout::Align align)
{
    auto& column = AddColumn(parent, name, {corner, {sideMargin, SideMargin}, {width, ContentHeight}}, ColumnGap);
    column.Get<ListLayout>()->m_Align = align;
    return column;
}

/// Adds the part of a column to which the current mode can add its own texts.
void AddSpaceForMode(SceneObject& column)
{
    auto& modeColumn = AddColumn(column, ModeColumn, FullWidth(), ColumnGap);
    modeColumn.Get<ListLayout>()->m_Align = column.Get<ListLayout>()->m_Align;
}

const Template Ability("AbilityIcon", [](SceneObject& icon) {
    icon.Add<Area>(Vec2{AbilityIconSize, AbilityIconSize});
    icon.Add<Image>(Drawing())->m_StopsTouches = false;
});

/// Adds the player's perk, the difficulty and the abilities for this match.
void AddPerkPanel(SceneObject& column, InGameUIManager& display)
{
    auto& panel = AddBattlePanel(column, "Perk", Vec2{SmallPanelWidth, 84});
    display.m_PerkIcon = AddIcon(panel, "Icon", Drawing(), {Anchor::Left, {14, 0}, {56, 56}});
    display.m_PerkText = AddText(panel, "Perk", "", BodySize, LightColor, Margins(86, 4, 12, 4));
    auto& difficulty = AddBattlePanel(column, "Difficulty", Vec2{SmallPanelWidth, 36});
    display.m_DifficultyText = AddText(difficulty, "Text", "", SmallSize, MutedColor, Margins(16, 0));
    display.m_DifficultyText->m_Style.IsBold = true;
    display.m_DifficultyText->m_MinSize = 16;
    auto& abilities = AddRow(column, "Abilities");
    abilities.Get<Area>()->SetFit(Fit::Height);
    abilities.Get<ListLayout>()->m_Gap = ColumnGap;
    display.m_AbilityList = abilities;    // `InGameManager` adds an icon for each ability
}

/// Adds the panel with the number of kills and the score, the place for texts of the current mode, and the line that shows for a moment how
/// many points the player has just got.
void FillRightColumn(SceneObject& column, InGameUIManager& display)
{
    auto& panel = AddBattlePanel(column, "Score", Vec2{RightWidth, TopPanelHeight});
    const auto addCounter = [&](const char* name, Anchor side) {
        const auto text = AddText(panel, name, "", 24, LightColor, {side, {8, 0}, {188, TopPanelHeight}}, TextAlign::Center);
        text->m_Style.IsBold = true;
        text->m_MinSize = SmallSize;
        text->Object().Add<Animator>("score");
        return text;
    };
    display.m_BodycountText = addCounter("Bodycount", Anchor::Left);
    display.m_ScoreText = addCounter("Score", Anchor::Right);
    AddSpaceForMode(column);
    display.m_GotScoreText = AddCollapsingText(column, "GotScore", LabelSize, AccentColor, TextAlign::Right);
    display.m_GotScoreTextAnimator = display.m_GotScoreText->Object().Add<Animator>("score");
    display.m_GotScoreText->Object().SetActive(false);
}

/// Adds the signs that show the health of the player's sentry gun while it is far away, one for each side of the screen.
void AddSentryGunIndicators(SceneObject& parent, InGameUIManager& display)
{
    struct Indicator {
        Ref<SceneObject> Panel;
        Ref<Slider> Health;
    };
    const auto addIndicator = [&](const char* name, Anchor side, const char* arrow) {
        constexpr float aboveMiddle = 120;    // of the screen
        auto& panel = AddBattlePanel(parent, name, {side, {SideMargin, aboveMiddle}, {150, 64}});
        AddIcon(panel, "Arrow", Drawing(arrow), {side, {12, 0}, {28, 28}});
        const auto health = AddBar(panel, "Health", GoodColor, {side, {48, 0}, {90, 20}});
        panel.SetActive(false);
        return Indicator{panel, health};
    };
    const auto left = addIndicator("LeftSentryGun", Anchor::Left, "controls/left");
    display.m_LeftSentryGunIndicator = left.Panel;
    display.m_LeftSentryGunHPSlider = left.Health;
    const auto right = addIndicator("RightSentryGun", Anchor::Right, "controls/right");
    display.m_RightSentryGunIndicator = right.Panel;
    display.m_RightSentryGunHPSlider = right.Health;
}

struct Banner {
    Ref<Animator> Animation;    // shows and hides the panel
    Ref<Label> Text;
};

/// Adds a hidden panel with a text.
Banner AddBanner(SceneObject& parent, const char* name, AreaPlacement placement, Color background, float textSize)
{
    auto& panel = AddBattlePanel(parent, name, placement, background);
    const auto text = AddCenteredText(panel, textSize);
    panel.SetActive(false);
    return {panel.Add<Animator>("banner"), text};
}

/// Adds the objective, the texts of the current mode, and the notices that appear for some seconds.
void FillTopColumn(SceneObject& column, DisplayNotices& notices, DisplayChat& chat)
{
    notices.m_ObjectiveText = AddCenteredText(AddBattlePanel(column, "Objective", Vec2{640, TopPanelHeight}));
    AddSpaceForMode(column);
    notices.m_ETAText = AddCollapsingText(column, "ETA", LabelSize, AccentColor);
    notices.m_ETAText->Object().SetActive(false);
    const auto notice = AddBanner(column, "Notifier", Vec2{640, 84}, DarkColor, 30);
    notices.m_NotifierAnimator = notice.Animation;
    notices.m_NotifierText = notice.Text;
    notices.m_NotifierText->m_MinSize = WrapLongText;
    const auto quickMessage = AddBanner(column, "QuickMessage", Vec2{640, 48}, DarkColor, BodySize);
    chat.m_QuickMessageAnimator = quickMessage.Animation;
    chat.m_QuickMessageText = quickMessage.Text;
}

/// Adds a banner for each kind of gear that takes effect only at certain moments. The banner appears at such a moment.
void AddGearBanners(SceneObject& column, DisplayEffects& effects)
{
    const auto addBanner = [&](const char* name, Color background) {
        return AddBanner(column, name, Vec2{SmallPanelWidth, 44}, background, BodySize).Animation;    // `DisplayEffects` sets the text
    };
    effects.m_RealityBackupDeviceImpactAnimator = addBanner("RealityBackupDevice", Color::Hex(0x6d3fd1, 0.9f));
    effects.m_TitaniumVestImpactAnimator = addBanner("TitaniumVest", Color::Hex(0x2f6fb0, 0.9f));
    effects.m_MetabolicCombatBoosterImpactAnimator = addBanner("MetabolicCombatBooster", Color::Hex(0x1f7a4a, 0.9f));
}

const Template Indicator("PlayerIndicator", [](SceneObject& object) {
    object.Add<Area>(Vec2{240, 60});
    const auto indicator = object.Add<PlayerIndicator>();
    auto& sign = AddBattlePanel(object, "Sign", Fill, PanelColor.WithAlpha(0.85f));
    indicator->m_VisiblePart = sign.Get<Area>();
    indicator->m_PerkIcon = AddIcon(sign, "PerkIcon", Drawing(), {Anchor::Left, {8, 0}, {40, 40}});
    indicator->m_PlayerName =
        AddOutlinedText(sign, "PlayerName", BodySize, LightColor, {Anchor::TopLeft, {56, 3}, {178, 28}}, TextAlign::Left);
    indicator->m_PerkInfo =
        AddOutlinedText(sign, "PerkInfo", SmallSize, LightColor, {Anchor::TopLeft, {56, 30}, {178, 26}}, TextAlign::Left);
    for (const auto& text : {indicator->m_PlayerName, indicator->m_PerkInfo})
        text->m_MinSize = 14;
    const AreaPlacement belowSign{Anchor::Bottom, {0, -26}, {120, 24}};
    indicator->m_Distance = AddOutlinedText(sign, "Distance", SmallSize, AccentColor, belowSign);
    const AreaPlacement aboveSign{Anchor::Top, {0, -44}, {240, 40}};
    // `PlayerIndicator` finds the label of this banner by itself.
    indicator->m_QuickChatDisplay = AddBanner(sign, "QuickChatDisplay", aboveSign, PanelColor.WithAlpha(0.92f), SmallSize).Animation;
});

void AddPlayerIndicators(SceneObject& parent, InGameUIManager& display)
{
    auto& container = parent.AddChild("PlayerIndicators");
    container.Add<Area>(Fill)->SetBlocksTouches(false);
    display.m_PlayerIndicatorContainer = container;
}

/// Adds the controls of a dead player: the time until the respawn, and the buttons that choose which player the camera follows.
void AddRespawnControls(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    auto& respawn = AddBattlePanel(parent, "Respawn", {Anchor::Bottom, {0, 96}, {420, 76}});
    display.m_RespawnText = AddText(respawn, "Text", "", BodySize, LightColor, {Anchor::Top, {0, 8}, {380, 32}}, TextAlign::Center);
    display.m_RespawnSlider = AddBar(respawn, "Bar", AccentColor, {Anchor::Bottom, {0, 12}, {380, 16}});
    respawn.SetActive(false);
    display.m_RespawnIndicator = respawn;

    auto& spectator = AddArea(parent, "SpectatorControls", {Anchor::Bottom, {0, 84}, {680, 100}});
    const auto addButton = [&](const char* name, const char* icon, Anchor side, Key key) {
        auto& pad = AddPad(spectator, name, Drawing(icon), {side, {}, {88, 88}});
        AddKeyCap(pad, key);
        keys.MapPress(key, pad);
        return pad.Add<Button>();
    };
    display.m_FollowPreviousPlayerButton = addButton("FollowPreviousPlayerButton", "controls/left", Anchor::Left, Key::A);
    display.m_FollowNextPlayerButton = addButton("FollowNextPlayerButton", "controls/right", Anchor::Right, Key::D);
    spectator.SetActive(false);
    display.m_SpectatorControls = spectator;
}

/// Adds an effect that covers the whole screen. `stateTable` has its animations.
Ref<Animator> AddOverlay(SceneObject& parent, const char* name, const char* stateTable)
{
    auto& overlay = parent.AddChild(name);
    overlay.Add<Area>(Fill)->SetBlocksTouches(false);
    return overlay.Add<Animator>(stateTable);
}

/// Adds two hidden effects that cover the screen: a glow along its border, for example after damage, and a bright sheet for a stunned
/// player.
void AddImpactEffects(SceneObject& parent, DisplayEffects& effects)
{
    effects.m_BorderEffectAnimator = AddOverlay(parent, "BorderEffect", "impact");
    effects.m_BorderEffect = effects.m_BorderEffectAnimator->Object().Add<BorderGlow>();
    effects.m_StunEffectAnimator = AddOverlay(parent, "StunEffect", "stun");
    effects.m_StunEffectAnimator->Object().Add<Image>(LightColor);
    for (const auto& overlay : {effects.m_BorderEffectAnimator, effects.m_StunEffectAnimator})
        overlay->Object().SetActive(false);
}

void AddAmmoPanel(SceneObject& parent, InGameUIManager& display)
{
    auto& panel = AddBattlePanel(parent, "Ammo", {Anchor::Bottom, {0, 24}, {300, 56}});
    panel.SetActive(false);
    display.m_AmmoText = AddCenteredText(panel);
}

void AddPauseButton(SceneObject& parent, InGameUIManager& display)
{
    const AreaPlacement corner{Anchor::TopRight, {SideMargin, SideMargin}, {TopPanelHeight, TopPanelHeight}};
    display.m_PauseButton = AddPad(parent, "PauseButton", Drawing("controls/pause"), corner).Add<Button>();
}

void AddBlackscreen(SceneObject& parent, InGameUIManager& display)
{
    display.m_BlackscreenAnimator = AddOverlay(parent, "Blackscreen", "banner");
    display.m_BlackscreenAnimator->Object().Add<Image>(Color{0, 0, 0, 1});
    // An enabled animator would immediately hide the black screen. `BlackscreenFadeOut` enables it.
    display.m_BlackscreenAnimator->SetEnabled(false);
    AddCenteredText(display.m_BlackscreenAnimator->Object());    // `MatchStartSync` shows there whose machines are still loading
}
}

/// Adds the screen of a battle: the controls, the state of the player, the scores, notices, the chat and the pause menu.
void AddBattleDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("Display");
    screen.Add<ScreenLayer>();
    screen.Add<NetworkIdentity>(DisplayId);    // lets the components of this object send messages to other machines
    screen.Add<InGameInputManager>();
    screen.Add<DisplayChat>();
    screen.Add<DisplayEffects>();
    auto& notices = *screen.Add<DisplayNotices>();
    auto& display = *screen.Add<InGameUIManager>();
    auto& keys = *screen.Add<KeyMap>();    // for controls that also work while the player is dead

    AddImpactEffects(screen, display.Effects());
    AddPlayerIndicators(screen, display);
    AddBattleControls(screen, display);
    AddAmmoPanel(screen, display);
    AddRespawnControls(screen, display, keys);
    auto& left = AddDisplayColumn(screen, "LeftColumn", Anchor::TopLeft, SideMargin, LeftWidth, ListLayout::Align::Start);
    AddPerkPanel(left, display);
    AddSpaceForMode(left);
    AddGearBanners(left, display.Effects());
    const float besidePauseButton = SideMargin + TopPanelHeight + 20;
    auto& right = AddDisplayColumn(screen, "RightColumn", Anchor::TopRight, besidePauseButton, RightWidth, ListLayout::Align::End);
    FillRightColumn(right, display);
    AddSentryGunIndicators(screen, display);
    auto& top = AddDisplayColumn(screen, "TopColumn", Anchor::Top, 0, TopWidth, ListLayout::Align::Middle);
    FillTopColumn(top, notices, display.Chat());
    AddBattleChat(screen, display, keys);
    AddPauseButton(screen, display);

    auto& cover = scene.Add("Cover");
    cover.Add<ScreenLayer>(1);    // in front of the display and the layers that a mode adds, which have the order 0
    AddBlackscreen(cover, display);
    AddPauseMenu(scene);
}

SceneObject& TopColumn(const SceneBuilder& scene) { return scene.GetOnly("Display")->Child("TopColumn").Child(ModeColumn); }
SceneObject& LeftColumn(const SceneBuilder& scene) { return scene.GetOnly("Display")->Child("LeftColumn").Child(ModeColumn); }
SceneObject& RightColumn(const SceneBuilder& scene) { return scene.GetOnly("Display")->Child("RightColumn").Child(ModeColumn); }
}
