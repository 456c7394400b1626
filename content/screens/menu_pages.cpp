#include "content/screens/ability_shop.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/rooms.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "engine/interface/list_layout.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/language_manager.h"
#include "game/menus/ability_shop.h"
#include "game/menus/ability_view.h"
#include "game/menus/choice_card.h"
#include "game/menus/difficulty_view.h"
#include "game/menus/game_length_view.h"
#include "game/menus/game_mode_view.h"
#include "game/menus/main_view.h"
#include "game/menus/patch_notes_view.h"
#include "game/menus/records_view.h"
#include "game/menus/spawn_speed_view.h"
#include "game/progression/equipment_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();

/// The versions of the game, the newest first.
const struct {
    const char* Number;
    std::vector<const char*> Notes;
} PatchNotes[] = {
    {"1.0.0",
     {"The first version. Pick a mode, pick a difficulty, and stay alive.",
      "A match that you have fought opens the next mode. One that you have cleared opens the next difficulty.",
      "Abilities help you for one match. Change your mind before it starts, and you get your money back."}},
};

constexpr float ChoicesWidth = 1200, AbilitiesWidth = 1300, NotesWidth = 1000;
constexpr float ModePictureHeight = 188, ModeCardHeight = 388;
constexpr float ChoiceHeight = 104, ChoiceNameWidth = 360;    // of the cards for a difficulty, a match length or a spawn speed
constexpr float RecordHeight = 64, RecordWithNoteHeight = 80;

/// Covers the card while the player hasn't unlocked it. `textPlacement` is for the text that says how to unlock it.
void AddLock(ChoiceCard& card, AreaPlacement textPlacement)
{
    auto& locked = card.Object().AddChild("Locked");
    card.m_Locked = locked;
    locked.Add<Area>(Fill);
    locked.Add<Image>(DarkColor.WithAlpha(0.4f), CornerRadius);
    auto& textBox = AddArea(locked, "Words", textPlacement);
    textBox.Add<Image>(PanelColor, CornerRadius);
    textBox.Add<ListLayout>(ListLayout::Direction::Across, 12.0f, Margins(16, 4));
    AddImage(textBox, "Lock", Drawing("controls/lock"), Vec2{28, 28}, MutedColor);
    card.m_LockedText = AddText(textBox, "Text", "", BodySize, MutedColor, Fill);
    card.m_LockedText->m_MinSize = MinTextSize;
}

Ref<ChoiceCard> AddCard(SceneObject& parent, std::string name, AreaPlacement placement)
{
    const auto button = AddButton(parent, std::move(name), "", Look::Plain, placement);
    const auto card = button->Object().Add<ChoiceCard>();
    card->m_Button = button;
    card->m_Name = button->Caption();
    return card;
}

/// Adds the card with which the player chooses a mode. While the mode is locked, the card says how to unlock it.
Ref<ChoiceCard> AddModeCard(SceneObject& grid, GameMode mode)
{
    const auto card = AddCard(grid, EnumName(mode) + "Button", AutoSize);
    auto& object = card->Object();
    const Drawing picture("icons/modes/" + DrawingName(EnumName(mode)));
    AddImage(object, "Picture", picture, {Anchor::AlongTop, {10, 10}, {Stretched, ModePictureHeight}});
    card->m_Name->m_Style.Align = TextAlign::Left;
    card->m_Name->Get<Area>()->SetPlacement({Anchor::AlongTop, {16, ModePictureHeight + 18}, {Stretched, 36}});
    card->m_Description = AddText(object, "Description", "", 20, MutedColor, Margins(16, ModePictureHeight + 60, 16, 8));
    card->m_Description->m_StartsAtTop = true;
    AddLock(*card, {Anchor::AlongTop, {18, 18}, {Stretched, 50}});
    return card;
}

/// Adds a card for a difficulty, a match length or a spawn speed.
Ref<ChoiceCard> AddChoiceCard(SceneObject& list, std::string name)
{
    const auto card = AddCard(list, std::move(name), FullWidth(ChoiceHeight));
    card->m_Name->m_Style.Align = TextAlign::Left;
    constexpr float nameLeft = 40;    // to the right of the stripe
    card->m_Name->Get<Area>()->SetPlacement({Anchor::AlongLeft, {nameLeft, 0}, {ChoiceNameWidth - nameLeft, Stretched}});
    auto& stripe = AddArea(card->Object(), "Stripe", {Anchor::AlongLeft, {12, 16}, {8, Stretched}});
    constexpr float cornerRadius = 4;
    card->m_Stripe = stripe.Add<Image>(MutedColor, cornerRadius);    // `DifficultyView` gives it the color of the difficulty
    const Margins besideName(ChoiceNameWidth, 8, 20, 8);
    card->m_Description = AddText(card->Object(), "Description", "", BodySize, MutedColor, besideName);
    AddLock(*card, besideName);
    return card;
}

/// Adds a page on which the player chooses one of several cards. `ViewClass` is the class of the page.
template <class ViewClass>
void AddChoiceView(SceneObject& parent, const char* name, const std::string* title)
{
    const auto view = AddView<ViewClass>(parent, name);
    const auto page = AddPage(*view, title, ChoicesWidth);
    auto& list = AddList(page.Controls, "Choices", page.BelowHeader);
    view->m_ScrollRect = ScrollViewOf(list);
    view->m_AddCard = [&list](std::string cardName) { return AddChoiceCard(list, std::move(cardName)); };
    view->m_SetReturnKeyButton = SetDefaultButton;
}

/// Adds the page on which the player chooses a mode. Its header has a tab for each group of modes.
void AddGameModeView(SceneObject& parent)
{
    const auto view = AddView<GameModeView>(parent, "GameModeView");
    const std::string* const noTitle = nullptr;    // the header contains the tabs instead
    const auto page = AddPage(*view, noTitle);
    const auto& names = Texts.gameMode;
    using enum GameModeType;
    const std::pair<GameModeType, const std::string*> tabs[] = {{Classic, &names.classicModes}, {Objective, &names.objectiveModes},
                                                                {Tarvex, &names.tarvexModes},   {Stealth, &names.StealthModes},
                                                                {Zombie, &names.zombieModes},   {Others, &names.otherModes}};
    for (const auto& [type, caption] : tabs) {
        const std::string name = EnumName(type);
        auto& rows = AddList(page.Controls, name, page.BelowHeader);
        constexpr int ModesPerRow = 5;
        AddGrid(rows, "Modes", {EqualColumnWidth, ModeCardHeight}, {Gap, Gap}, ModesPerRow);
        const auto tabButton = AddButton(page.Header, name + "Tab", caption, Look::Plain, Fill);
        view->m_Tabs[static_cast<size_t>(type)] = {tabButton, ScrollViewOf(rows)};
    }
    view->m_AddCard = [](ScrollView& tab, GameMode mode) {
        auto& grid = RowsOf(tab).Child("Modes");
        return AddModeCard(grid, mode);
    };
    view->m_SetHighlighted = SetHighlighted;    // marks the button of the open tab
    view->m_SetReturnKeyButton = SetDefaultButton;
}

void AddAbilityView(SceneObject& parent)
{
    const auto view = AddView<AbilityView>(parent, "AbilityView");
    const auto page = AddPage(*view, &Texts.abilityView.ability, AbilitiesWidth);
    view->m_PlayButton = AddButton(page.Header, "PlayButton", &Texts.abilityView.play, Look::Primary, Vec2{320, PageHeaderHeight});
    view->m_AbilityShop = AddAbilityShop(page.Controls, page.BelowHeader);
}

void AddPatchNotesView(SceneObject& parent)
{
    const auto view = AddView<PatchNotesView>(parent, "PatchNotesView");
    const auto page = AddPage(*view, &Texts.mainView.PatchNotes, NotesWidth);
    auto& versions = AddList(page.Controls, "Notes", page.BelowHeader);
    for (const auto& version : PatchNotes) {
        auto& panel = AddPanel(versions, version.Number, FullWidth());
        AddText(panel, "Version", version.Number, LabelSize);
        for (const auto* note : version.Notes)
            AddText(panel, "Note", std::string("•  ") + note, BodySize, MutedColor);
    }
}

/// Adds the page that lists either the player's best scores or the achievements. An achievement's row has a note that says how to earn it.
void AddRecordsView(SceneObject& parent)
{
    const auto view = AddView<RecordsView>(parent, "RecordsView");
    const auto page = AddPage(*view, &Texts.topBar.Ranks, NotesWidth);
    view->m_TitleText = page.Title;
    auto& rows = AddList(page.Controls, "Records", page.BelowHeader);
    view->m_Rows = rows;
    view->m_ScrollRect = ScrollViewOf(rows);
    // Says how many achievements the player has, or that there is nothing to list.
    view->m_NoteText = AddText(page.Header, "Note", "", BodySize, MutedColor, Vec2{420, PageHeaderHeight}, TextAlign::Right);
    view->m_AddRow = [](SceneObject& list, const RecordsView::Row& record) {
        const bool hasNote = !record.Note.empty();
        auto& row = AddArea(list, "Row", FullWidth(hasNote ? RecordWithNoteHeight : RecordHeight));
        AddRowBackground(row);
        const float spaceBelowName = hasNote ? 34 : 4;
        AddText(row, "Name", record.Name, 24, record.IsEarned ? LightColor : MutedColor, Margins(28, 4, 220, spaceBelowName));
        if (hasNote)
            AddText(row, "Note", record.Note, SmallSize, MutedColor, {Anchor::AlongBottom, {28, 8}, {Stretched, 28}});
        const bool isEarnedAchievement = hasNote && record.IsEarned;
        if (isEarnedAchievement)
            AddIcon(row, "Check", Drawing("controls/check"), {Anchor::Right, {24, 0}, {32, 32}}, GoodColor);
        AddText(row, "Value", record.Value, LabelSize, AccentColor, {Anchor::AlongRight, {28, 0}, {180, Stretched}}, TextAlign::Right);
    };
}
}

/// Adds all pages that the player opens from the main menu and the top bar, except for the options.
void AddMenuPages(SceneObject& parent, MainView& main)
{
    AddPatchNotesView(parent);
    AddGameModeView(parent);
    AddChoiceView<DifficultyView>(parent, "DifficultyView", &Texts.difficulty.difficulty);
    AddChoiceView<GameLengthView>(parent, "GameLengthView", &Texts.GameLengthView.GameLength);
    AddChoiceView<SpawnSpeedView>(parent, "SpawnSpeedView", &Texts.SpawnSpeedView.SpawnSpeed);
    AddAbilityView(parent);
    AddEquipmentView(parent, main.m_PreviewCharacter);
    AddRecordsView(parent);
    AddProgressionPages(parent);
    AddRewardPages(parent);
    AddDataRecoveryPage(parent);
    AddRoomPages(parent, main);
}
}
