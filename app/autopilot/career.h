#pragma once

#include "app/autopilot/match_watch.h"
#include "game/kinds/equipment.h"

#include <map>

namespace Korvane {
/// The first matches of a new player, whom an `Autopilot` plays. Between them he goes through the menus: he buys what helps
/// him, and turns to whatever he has tried least of all that he hasn't won yet. Each match is a row on the standard output.
class Career : public Component {
public:
    explicit Career(int matches) : m_Matches(matches) {}

private:
    void OnStart() override;
    Routine CoLive();
    void ChooseMatch() const;
    void Tell(int match) const;

    // career_shopping.cpp
    Routine CoGoShopping();
    Routine CoPress(std::string button);
    Routine CoBuyGear();
    Routine CoTrain();

    const int m_Matches;
    std::optional<MatchRecord> m_Last;
    struct Trial {
        int Matches = 0;
        bool IsWon = false;
    };
    std::map<std::pair<GameMode, Difficulty>, Trial> m_Trials;
    std::string m_Perk;      // his trade
    std::string m_Bought;    // since the last match
    std::string m_Opened;    // by the last match
    int m_Earned = 0;        // in it
};
}
