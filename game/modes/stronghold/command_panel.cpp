#include "game/modes/stronghold/command_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/modes/framework/error_line.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
void StrongholdCommandPanel::OnStart()
{
    const auto& texts = LanguageManager::Data().game;
    m_CommandPanel->SetActive(false);
    m_OpenCommandPanelButton->Object().SetActive(NetworkComponent::IsMaster());    // only the master's player gives commands
    m_OpenCommandPanelButton->Caption()->SetText(texts.OpenCommandPanel);
    m_CommandPanelTitleText->SetText(texts.CommandPanel);
    m_CommandPanelProductionButton->Caption()->SetText(texts.Production);
    m_CommandPanelUpgradesButton->Caption()->SetText(texts.Upgrades);
    ConnectButtons();
}

void StrongholdCommandPanel::ConnectButtons()
{
    m_OpenCommandPanelButton->OnClick().Add(this, [this] {
        if (IsOpen())
            Close();
        else
            Open();
    });
    m_CloseCommandPanelButton->OnClick().Add(this, &StrongholdCommandPanel::Close);
    const auto showTabOnClick = [this](const Ref<Button>& button, StrongholdCommandType type) {
        button->OnClick().Add(this, [this, type] {
            AudioManager::PlayClickSound();
            ShowTab(type);
        });
    };
    showTabOnClick(m_CommandPanelProductionButton, StrongholdCommandType::Production);
    showTabOnClick(m_CommandPanelUpgradesButton, StrongholdCommandType::Upgrades);
    const auto isOpen = [this] { return IsOpen(); };
    const auto close = [this] { Close(); };
    EscapeManager::Register(*this, EscapeOrder::Panel, isOpen, close);    // the Escape key closes the open panel
}

bool StrongholdCommandPanel::IsOpen() const { return m_CommandPanel->IsActive(); }

void StrongholdCommandPanel::Open()
{
    AudioManager::PlayClickSound();
    m_CommandPanel->SetActive(true);
    ShowTab(StrongholdCommandType::Production);
}

void StrongholdCommandPanel::Close()
{
    AudioManager::PlayCancelSound();
    m_CommandPanel->SetActive(false);
}

void StrongholdCommandPanel::OnFrame()
{
    if (!IsOpen())
        return;
    const auto& stronghold = Stronghold::Instance();
    m_CommandPanelResourcesText->SetText(stronghold.DescribeResources(LanguageManager::Data().game.AvailableResources));
    for (const auto& [price, buyButton] : m_Prices) {
        const bool isAffordable = price <= stronghold.Resources();
        m_ShowAffordable(*buyButton, isAffordable);
    }
}

void StrongholdCommandPanel::ShowTab(StrongholdCommandType type)
{
    m_SetHighlighted(*m_CommandPanelProductionButton, type == StrongholdCommandType::Production);
    m_SetHighlighted(*m_CommandPanelUpgradesButton, type == StrongholdCommandType::Upgrades);
    Utils::RemoveAllChildren(*m_CommandPanelItemContainer);
    m_Prices.clear();
    for (const auto& facts : StrongholdCommands()) {
        const bool isOnlyForSinglePlay = facts.Command == StrongholdCommand::UpgradePlayerRespawnTime;
        const bool isOffered = !isOnlyForSinglePlay || !Multiplayer::MultiplayerManager::IsMultiplayer();
        if (facts.Type() != type || !isOffered)
            continue;
        const Row row = m_AddRow(facts.Command);
        row.Icon->SetPicture(Drawing(facts.Icon));
        row.Buy->OnClick().Add(this, [this, row, &facts] { Purchase(row, facts); });    // `facts` stays valid: it is in a constant table
        m_Prices.emplace_back(facts.Cost, row.Buy);
        UpdateRow(row, facts);
    }
}

/// Shows whether the command can be bought, and what it does at its current level.
void StrongholdCommandPanel::UpdateRow(const Row& row, const CommandFacts& facts) const
{
    const int level = Stronghold::Instance().Forces().Level(facts.Command);
    const bool canBuy = level < facts.MaxLevel();
    row.Buy->Object().SetActive(canBuy);
    row.UnavailableText->Object().SetActive(!canBuy);
    if (facts.Type() == StrongholdCommandType::Production)
        ShowProduction(row, facts);
    else
        ShowUpgrade(row, facts, level);
}

void StrongholdCommandPanel::ShowProduction(const Row& row, const CommandFacts& facts) const
{
    const auto& texts = LanguageManager::Data().game;
    const std::string& title = LanguageManager::Data().Stronghold.*(facts.Title);
    row.Title->SetText(title);
    row.Description->SetText(facts.Describe());
    row.Buy->Caption()->SetText(FormatText("{0} ({1})", texts.Produce, facts.Cost));
    row.UnavailableText->SetText(texts.ProductionInProgress);
}

void StrongholdCommandPanel::ShowUpgrade(const Row& row, const CommandFacts& facts, int level) const
{
    const auto& texts = LanguageManager::Data().game;
    const std::string& title = LanguageManager::Data().Stronghold.*(facts.Title);
    std::string description = FormatText("{0}: {1}", texts.Current, facts.Describe(level));
    if (level < facts.MaxLevel())
        description += FormatText("\n{0}: {1}", texts.Next, facts.Describe(level + 1));
    row.Title->SetText(FormatText("{0} Lv{1}", title, level));
    row.Description->SetText(description);
    row.Buy->Caption()->SetText(FormatText("{0} ({1})", texts.Upgrade, facts.Cost));
    row.UnavailableText->SetText(texts.MaxLevel);
}

/// Buys a command with the resources that all players share. Only the master's player can open this panel.
void StrongholdCommandPanel::Purchase(const Row& row, const CommandFacts& facts) const
{
    const bool isPaid = Stronghold::Instance().TryOrder(facts.Command);
    if (!isPaid) {
        AudioManager::PlayErrorSound();
        ErrorLine::Show(LanguageManager::Data().game.NotEnoughResources);
        return;
    }
    AudioManager::PlayPurchasedSound();
    UpdateRow(row, facts);
}
}
