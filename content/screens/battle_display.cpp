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
constexpr int DisplayId = 2;    // the same for all players
constexpr float Side = 28, TopPanel = 64, AbilityIcon = 40;
constexpr float ColumnGap = 8, TopWidth = 840, LeftWidth = 480, RightWidth = 400, PerkWidth = 336;
constexpr const char* OfMode = "OfMode";

Ref<Label> AddCentered(SceneObject& on, float size = LabelSize)
{
    const auto text = AddText(on, "Text", "", size, Light, Margins(16, 0), TextAlign::Center);
    text->m_SmallestSize = SmallSize;
    return text;
}

// The columns.

SceneObject& AddColumn(SceneObject& on, const char* name, Hang corner, float inwards, float width, ListLayout::Align align)
{
    auto& column = Style::AddColumn(on, name, {corner, {inwards, Side}, {width, 0}}, ColumnGap);
    column.Get<ListLayout>()->m_Align = align;
    return column;
}

/// What only some modes tell, at this place of the column.
void AddPlaceOfMode(SceneObject& column)
{
    Style::AddColumn(column, OfMode, {Hang::AlongTop, {}, {}}, ColumnGap).Get<ListLayout>()->m_Align = column.Get<ListLayout>()->m_Align;
}

// The corners.

const Template Ability("AbilityIcon", [](SceneObject& icon) {
    icon.Add<Area>(Vec2{AbilityIcon, AbilityIcon});
    icon.Add<Image>(Drawing())->m_StopsTouches = false;
});

void AddPerk(SceneObject& column, InGameUIManager& display)
{
    auto& panel = AddGround(column, "Perk", Vec2{PerkWidth, 84});
    display.m_PerkIcon = AddImage(panel, "Icon", Drawing(), {Hang::Left, {14, 0}, {56, 56}});
    display.m_PerkIcon->m_StopsTouches = false;
    display.m_PerkText = AddText(panel, "Perk", "", BodySize, Light, Margins(86, 4, 12, 4));
    display.m_DifficultyText = AddText(AddGround(column, "Difficulty", Vec2{PerkWidth, 36}), "Text", "", SmallSize, Muted, Margins(16, 0));
    display.m_DifficultyText->m_Style.IsBold = true;
    display.m_DifficultyText->m_SmallestSize = 16;
    auto& abilities = AddRow(column, "Abilities");
    abilities.Get<Area>()->SetFit(Fit::Height);
    abilities.Get<ListLayout>()->m_Gap = ColumnGap;
    display.m_AbilityList = abilities;
}

void AddScore(SceneObject& column, InGameUIManager& display)
{
    auto& panel = AddGround(column, "Score", Vec2{RightWidth, TopPanel});
    const auto addCounter = [&](const char* name, Hang side) {
        const auto text = AddText(panel, name, "", 24, Light, {side, {8, 0}, {188, TopPanel}}, TextAlign::Center);
        text->m_Style.IsBold = true;
        text->m_SmallestSize = SmallSize;
        text->Object().Add<Animator>("score");
        return text;
    };
    display.m_BodycountText = addCounter("Bodycount", Hang::Left);
    display.m_ScoreText = addCounter("Score", Hang::Right);
    AddPlaceOfMode(column);
    display.m_GotScoreText = AddLine(column, "GotScore", LabelSize, Accent, TextAlign::Right);
    display.m_GotScoreTextAnimator = display.m_GotScoreText->Object().Add<Animator>("score");
    display.m_GotScoreText->Object().SetActive(false);
}

void AddSentryGuns(SceneObject& on, InGameUIManager& display)
{
    const auto add = [&](const char* name, Hang side, const char* arrow, Ref<Slider>& health) {
        auto& panel = AddGround(on, name, {side, {Side, 120}, {150, 64}});
        AddImage(panel, "Arrow", Drawing(arrow), {side, {12, 0}, {28, 28}})->m_StopsTouches = false;
        health = AddBar(panel, "Health", Good, {side, {48, 0}, {90, 20}});
        panel.SetActive(false);
        return Ref(panel);
    };
    display.m_LeftSentryGunIndicator = add("LeftSentryGun", Hang::Left, "controls/left", display.m_LeftSentryGunHPSlider);
    display.m_RightSentryGunIndicator = add("RightSentryGun", Hang::Right, "controls/right", display.m_RightSentryGunHPSlider);
}

// What changes.

/// Comes in, and goes again.
Ref<Animator> AddBanner(SceneObject& on, const char* name, Spot spot, Color ground, Ref<Label>& text, float size)
{
    auto& banner = AddGround(on, name, spot, ground);
    text = AddCentered(banner, size);
    banner.SetActive(false);
    return banner.Add<Animator>("banner");
}

void AddNotices(SceneObject& column, DisplayNotices& notices, DisplayChat& chat)
{
    notices.m_ObjectiveText = AddCentered(AddGround(column, "Objective", Vec2{640, TopPanel}));
    AddPlaceOfMode(column);
    notices.m_ETAText = AddLine(column, "ETA", LabelSize, Accent);
    notices.m_ETAText->Object().SetActive(false);
    notices.m_NotifierAnimator = AddBanner(column, "Notifier", Vec2{640, 84}, Ink, notices.m_NotifierText, 30);
    notices.m_NotifierText->m_SmallestSize = 0;    // two lines, if it must be
    chat.m_QuickMessageAnimator = AddBanner(column, "QuickMessage", Vec2{640, 48}, Ink, chat.m_QuickMessageText, BodySize);
}

/// His special gear reports, one line each.
void AddGear(SceneObject& column, DisplayEffects& effects)
{
    const auto add = [&](const char* name, Color ground) {
        Ref<Label> text;
        return AddBanner(column, name, Vec2{PerkWidth, 44}, ground, text, BodySize);
    };
    effects.m_RealityBackupDeviceImpactAnimator = add("RealityBackupDevice", Color::Hex(0x6d3fd1, 0.9f));
    effects.m_TitaniumVestImpactAnimator = add("TitaniumVest", Color::Hex(0x2f6fb0, 0.9f));
    effects.m_MetabolicCombatBoosterImpactAnimator = add("MetabolicCombatBooster", Color::Hex(0x1f7a4a, 0.9f));
}

const Template Indicator("PlayerIndicator", [](SceneObject& foot) {
    foot.Add<Area>(Vec2{240, 60});
    const auto mark = foot.Add<PlayerIndicator>();
    auto& indicator = AddGround(foot, "Sign", Spot(), Panel.WithAlpha(0.85f));
    mark->m_Sign = indicator.Get<Area>();
    mark->m_PerkIcon = AddImage(indicator, "PerkIcon", Drawing(), {Hang::Left, {8, 0}, {40, 40}});
    mark->m_PerkIcon->m_StopsTouches = false;
    mark->m_PlayerName = AddOutlined(indicator, "PlayerName", BodySize, Light, {Hang::TopLeft, {56, 3}, {178, 28}}, TextAlign::Left);
    mark->m_PerkInfo = AddOutlined(indicator, "PerkInfo", SmallSize, Light, {Hang::TopLeft, {56, 30}, {178, 26}}, TextAlign::Left);
    for (const auto& text : {mark->m_PlayerName, mark->m_PerkInfo})
        text->m_SmallestSize = 14;
    mark->m_Distance = AddOutlined(indicator, "Distance", SmallSize, Accent, {Hang::Bottom, {0, -26}, {120, 24}});
    Ref<Label> words;
    mark->m_QuickChatDisplay =
        AddBanner(indicator, "QuickChatDisplay", {Hang::Top, {0, -44}, {240, 40}}, Panel.WithAlpha(0.92f), words, SmallSize);
});

void AddPlayers(SceneObject& on, InGameUIManager& display)
{
    auto& container = on.AddChild("PlayerIndicators");
    container.Add<Area>(Spot())->SetBlocksTouches(false);
    display.m_PlayerIndicatorContainer = container;
}

/// What the fallen sees.
void AddRespawn(SceneObject& on, InGameUIManager& display, KeyMap& keys)
{
    auto& respawn = AddGround(on, "Respawn", {Hang::Bottom, {0, 96}, {420, 76}});
    display.m_RespawnText = AddText(respawn, "Text", "", BodySize, Light, {Hang::Top, {0, 8}, {380, 32}}, TextAlign::Center);
    display.m_RespawnSlider = AddBar(respawn, "Bar", Accent, {Hang::Bottom, {0, 12}, {380, 16}});
    respawn.SetActive(false);
    display.m_RespawnIndicator = respawn;

    auto& spectator = AddArea(on, "SpectatorControls", {Hang::Bottom, {0, 84}, {680, 100}});
    const auto add = [&](const char* name, const char* icon, Hang side, Key key) {
        auto& pad = AddPad(spectator, name, Drawing(icon), {side, {}, {88, 88}}, key);
        keys.Press(key, pad);
        return pad.Add<Button>();
    };
    display.m_FollowPreviousPlayerButton = add("FollowPreviousPlayerButton", "controls/left", Hang::Left, Key::A);
    display.m_FollowNextPlayerButton = add("FollowNextPlayerButton", "controls/right", Hang::Right, Key::D);
    spectator.SetActive(false);
    display.m_SpectatorControls = spectator;
}

// What lies over the world.

Ref<Animator> AddOverlay(SceneObject& on, const char* name, const char* motions)
{
    auto& overlay = on.AddChild(name);
    overlay.Add<Area>(Spot())->SetBlocksTouches(false);
    return overlay.Add<Animator>(motions);
}

void AddImpacts(SceneObject& on, DisplayEffects& effects)
{
    effects.m_BorderEffectAnimator = AddOverlay(on, "BorderEffect", "impact");
    effects.m_BorderEffect = effects.m_BorderEffectAnimator->Object().Add<BorderGlow>();
    effects.m_StunEffectAnimator = AddOverlay(on, "StunEffect", "stun");
    effects.m_StunEffectAnimator->Object().Add<Image>(Light);
    for (const auto& overlay : {effects.m_BorderEffectAnimator, effects.m_StunEffectAnimator})
        overlay->Object().SetActive(false);
}

void AddBlackscreen(SceneObject& on, InGameUIManager& display)
{
    display.m_BlackscreenAnimator = AddOverlay(on, "Blackscreen", "banner");
    display.m_BlackscreenAnimator->Object().Add<Image>(Color{0, 0, 0, 1});
    display.m_BlackscreenAnimator->SetEnabled(false);    // its table begins hidden; this one is seen until it fades
    AddCentered(display.m_BlackscreenAnimator->Object());
}
}

void AddBattleDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("Display");
    screen.Add<ScreenLayer>();
    screen.Add<NetworkIdentity>(DisplayId);
    screen.Add<InGameInputManager>();
    screen.Add<DisplayChat>();
    screen.Add<DisplayEffects>();
    auto& notices = *screen.Add<DisplayNotices>();
    auto& display = *screen.Add<InGameUIManager>();
    auto& keys = *screen.Add<KeyMap>();

    AddImpacts(screen, display.Effects());
    AddPlayers(screen, display);
    AddBattleControls(screen, display);
    auto& ammo = AddGround(screen, "Ammo", {Hang::Bottom, {0, 24}, {300, 56}});
    ammo.SetActive(false);
    display.m_AmmoText = AddCentered(ammo);
    AddRespawn(screen, display, keys);
    auto& left = AddColumn(screen, "LeftColumn", Hang::TopLeft, Side, LeftWidth, ListLayout::Align::Start);
    AddPerk(left, display);
    AddPlaceOfMode(left);
    AddGear(left, display.Effects());
    AddScore(AddColumn(screen, "RightColumn", Hang::TopRight, Side + TopPanel + 20, RightWidth, ListLayout::Align::End), display);
    AddSentryGuns(screen, display);
    AddNotices(AddColumn(screen, "TopColumn", Hang::Top, 0, TopWidth, ListLayout::Align::Middle), notices, display.Chat());
    AddBattleChat(screen, display, keys);

    auto& pause = AddPad(screen, "PauseButton", Drawing("controls/pause"), {Hang::TopRight, {Side, Side}, {TopPanel, TopPanel}}, Key::None);
    display.m_PauseButton = pause.Add<Button>();
    auto& cover = scene.Add("Cover");
    cover.Add<ScreenLayer>(1);    // also above what the mode shows
    AddBlackscreen(cover, display);
    AddPauseMenu(scene);
}

SceneObject& TopColumn(const SceneBuilder& scene) { return scene.The("Display")->Child("TopColumn").Child(OfMode); }
SceneObject& LeftColumn(const SceneBuilder& scene) { return scene.The("Display")->Child("LeftColumn").Child(OfMode); }
SceneObject& RightColumn(const SceneBuilder& scene) { return scene.The("Display")->Child("RightColumn").Child(OfMode); }
}
