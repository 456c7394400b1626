#pragma once

#include "app/autopilot/hands.h"
#include "app/autopilot/known_level.h"
#include "engine/scene/component.h"

#include <deque>

namespace Korvane {
class GameModeBase;
class Shop;

/// What he remembers of one match. Times are real seconds.
struct MatchMemory {
    static constexpr double Never = -std::numeric_limits<double>::infinity();
    struct Guard {
        Sight::Person Who;
        double Since;    // he was last seen to walk or turn, or came into sight
        double SeenAt;
        double InPlaceAt;    // as far as one can tell
        bool IsPatrol = false, Walks = false;
    };

    KnownLevel m_Level;
    double m_NextGrenade = 0;
    double m_LastFight = 0, m_LastHit = Never, m_HadRoundsAt = 0;
    float m_LastWound = 0;    // share of his health
    size_t m_Bought = 0;      // of his wishes, for a war or a stronghold
    bool m_CanBuy = false;    // the next of them
    std::map<std::string, double> m_HasUntil;
    std::optional<Vec2> m_Objective;
    float m_Front = 0;    // x, where he saw his foremost friend
    float m_Flag = 0;     // x, the next
    double m_FlagSince = 0;
    bool m_Rushes = false;      // past everybody, to the flag
    double m_WaitsSince = 0;    // for guards to look away; 0 if he doesn't
    double m_HidesSince = 0;
    float m_HidingPlace = 0;        // x, where he hid last
    double m_NoticesAt = 0;         // that somebody looks at him
    std::vector<Guard> m_Guards;    // whom he remembers
    double m_WatchesAt = 0;
    bool m_StepsBack = false;    // out of somebody's sight
    double m_HurriesUntil = 0;
    float m_GoesTo = 0;    // x
    float m_Away = 1;      // the side to which he steps back
    float m_Crowd = 0;     // x, where its nearest stood
    double m_SawCrowdAt = Never;
    bool m_Ducks = false;
    float m_LooksTo = 1;    // the side where he looks around
    float m_StandsAt = 0;
    double m_StandsSince = 0;
    double m_BreaksOutUntil = 0;
    int m_Step = 0;    // of a lesson
};

/// A player made of code, to try matches with. He sees what is on the screen, a moment late, and presses the keys that a player
/// presses. Where the objective lies, the mode tells him: `GameModeBase::GetObjective`.
class Autopilot : public Component, MatchMemory {
    static constexpr float Hurt = 0.5f;                    // of his health
    static constexpr float HeavyWound = 0.3f;              // share of it: the next such blows might be his last
    static constexpr float DoorReach = 1, TooClose = 5;    // units
    static constexpr int FewEnough = 2;                    // to run past them, or to them

    // autopilot.cpp
    void OnFrame() override;
    void OnDisable() override { m_Hands.LetGo(); }    // else the next match would begin with his keys held down
    void Decide();
    bool PickUp();
    void LookAfterHimself();
    void Fight(const Sight::Person& enemy);
    void GoOn();
    void LookAround();
    void WalkTo(float x, float reach = 0.3f);
    void Travel(float x, float reach = 0.3f);
    void AwaitWave();
    bool IsLongCalm() const;
    bool HasTimeForErrands() const;
    bool FearsNextBlow() const { return m_LastWound > HeavyWound; }
    bool IsOutOfRounds() const { return m_Now.Rounds + m_Now.Reserve == 0 && !m_Now.HasOtherWeapon; }
    float WayTo(float x) const;
    const Vec2* Nearest(const std::vector<Vec2>& places) const;
    const Vec2* FindSupplies() const;
    std::optional<float> FindCover() const;
    void TakeCover(float x);
    void BackAway();
    float AwayFromCrowd() const;
    std::ptrdiff_t CountEnemies(float x, float within) const;
    std::ptrdiff_t CountOnWay(float x) const;

    // goal.cpp
    std::optional<Vec2> ChooseGoal();
    std::optional<Vec2> FindCabinet() const;
    float FindFront();
    Vec2 KeepTheLine(Vec2 flag);
    bool LosesPatience(Vec2 flag);

    // shopping.cpp: the second returns whether he is on his way to a stall
    void BuyReinforcements();
    bool GoShopping();
    Ref<Shop> ChooseStall() const;
    bool IsAtStall() const;
    std::optional<float> FindPost() const;
    void RememberCrowd();
    bool IsOverrun(float x) const;

    // sneaking.cpp: returns whether he is busy not to be seen
    bool Sneak();
    bool KeepOutOfSight();
    void WatchTheGuards();
    static bool IsTrusted(const Guard& guard, float x);
    const Guard* FindThreat(float x, const Guard* victim = nullptr) const;
    void Evade(float hidingWay);
    const Guard* FindVictim() const;

    // lessons.cpp: returns whether he is doing what a lesson wants
    bool Learn();

    Hands m_Hands;
    struct Memory {
        double At;    // real seconds
        Sight What;
    };
    std::deque<Memory> m_Seen;    // that he hasn't understood yet
    Sight m_Now;                  // what he believes to be so
    double m_NextDecision = 0;
    Ref<GameModeBase> m_Battle;
};
}
