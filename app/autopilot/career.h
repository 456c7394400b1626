#pragma once

#include "app/autopilot/match_recorder.h"
#include "game/kinds/equipment.h"

#include <map>

namespace Korvane {
/// Plays many matches in a row with one profile, to test how quickly a new player makes progress. The `Autopilot` on the same object plays
/// the matches. Between the matches, this class uses the menus: it buys equipment and upgrades, and chooses the next match. Prints a line
/// for each match.
class Career : public Component {
public:
    explicit Career(int matchCount) : m_MatchCount(matchCount) {}

private:
    void OnStart() override;
    Routine CoPlayMatches();
    void ChooseMatch() const;
    void PrintMatch(int index) const;

    // career_shopping.cpp
    Routine CoGoShopping();
    Routine CoClick(std::string buttonName);
    Routine CoBuyEquipment();
    Routine CoBuyUpgrades();

    const int m_MatchCount;
    std::optional<MatchRecord> m_LastMatch;    // the match that has just ended; null again before the next one
    struct Attempts {
        int Count = 0;
        bool IsWon = false;    // at least once
    };
    std::map<std::pair<GameMode, Difficulty>, Attempts> m_Attempts;
    std::string m_PerkButton;         // the perk that the player has chosen for all matches
    std::string m_ChosenItems;        // names of what the player has bought or put on before the last match
    std::string m_UnlockedContent;    // names of what the last match has unlocked
    int m_EarnedCash = 0;             // in the last match
};
}
