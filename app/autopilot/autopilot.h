#pragma once

#include "app/autopilot/hands.h"
#include "app/autopilot/known_level.h"
#include "engine/core/time.h"
#include "engine/scene/component.h"

#include <deque>

namespace Korvane {
class GameModeBase;
class Shop;

/// What the autopilot remembers during one match. Members whose names end in `At`, `Since` or `Until` are times of `Time::RealNow`. Members
/// whose names end in `X` are positions on the horizontal axis.
struct MatchMemory {
    static constexpr double Never = -std::numeric_limits<double>::infinity();

    /// A guard or a security camera that hasn't noticed the player.
    struct Guard {
        Sight::Unit Unit;              // as it was seen last; out of view, its position is estimated
        double LastMovedOrTurnedAt;    // when it last walked or turned round, or was first seen
        double SeenAt;                 // when it was last seen
        double NotMissedAt;            // when it was last in view, or could be at `Unit.Position` because this place was out of view
        bool IsPatrol = false;         // it has walked or turned round at least once
        bool IsWalking = false;

        bool IsInView() const { return SeenAt == Time::RealNow(); }    // this time stays the same during a frame
    };

    KnownLevel m_Level;
    std::optional<Vec2> m_Goal;    // where the player wants to go
    float m_DestinationX = 0;      // where the player goes now: the goal, a door on the way to it, or something else
    size_t m_ExerciseStep = 0;     // counts the steps of the exercises in a tutorial

    // Fights.
    double m_LastFightAt = 0, m_LastHitAt = Never, m_HadAmmoAt = 0;
    float m_LastDamageShare = 0;    // share of the maximum health that the last hit has cost
    double m_NextGrenadeAt = 0;
    bool m_ShouldCrouch = false;
    float m_CrowdX = 0;    // the leftmost enemy of the crowd that was seen last
    double m_CrowdSeenAt = Never;
    float m_ExploringSide = 1;    // to which the player walks to find doors; -1: left, 1: right
    float m_RetreatSide = 1;      // -1: left, 1: right
    float m_StandingX = 0;        // where the retreating player was after the last movement
    double m_StandingSince = 0;
    double m_BreakingOutUntil = 0;    // until then, the player runs past the enemies

    // Purchases on the shop panels of a war or a stronghold.
    size_t m_NextPurchase = 0;    // number of the next purchase; after the last one on the list, the first one follows again
    bool m_CanBuyOnPanel = false;
    std::map<std::string, double> m_OwnedUntil;    // until when the player doesn't buy something again, by the name of its buy button

    // Battles for flags.
    float m_FrontX = 0;          // the foremost ally
    float m_FlagX = 0;           // the next flag
    double m_FlagSince = 0;      // since when this flag is the next one
    bool m_IsRushing = false;    // the player runs to the flag, past all enemies

    // Stealth.
    std::vector<Guard> m_Guards;
    double m_GuardsUpdatedAt = 0;
    double m_NoticesDangerAt = 0;            // from then on, the player reacts to a guard who is looking
    std::optional<double> m_WaitingSince;    // for guards to turn away; null while the player doesn't wait
    float m_LastHidingX = 0;                 // the hiding place in which the player was last
    double m_FarFromHidingPlaceAt = 0;       // when the player was last far from this hiding place
    bool m_IsSteppingBack = false;           // the player is getting away from a guard who is looking
    double m_HurriesUntil = 0;
};

/// Plays matches by itself, for trials and tests. It only uses what is on the screen, reacts a moment later, and presses the keys that a
/// human player would press. The mode tells it where to go: `GameModeBase::GetObjective`.
class Autopilot : public Component, MatchMemory {
    static constexpr float LowHealth = 0.5f;        // share of the maximum
    static constexpr float HeavyHitShare = 0.3f;    // a hit that costs more than this share of the health is a heavy one
    static constexpr float DoorReach = 1;           // units; from this distance, the player can use a door, a shop or another object
    static constexpr float CloseDistance = 5;       // units; the player backs away from nearer enemies
    static constexpr int MaxEnemiesToPass = 2;      // the player doesn't try to run past more enemies

    // autopilot.cpp
    void OnFrame() override;
    void OnDisable() override { m_Hands.ReleaseAll(); }    // otherwise the next match would begin with keys held down
    void UpdateSight(Sight newSight);
    void ForgetLastMatch();
    void ChooseKeys();
    void CrouchOrStandUp();
    bool TryPickUp();
    void HealAndPrepareWeapon();
    void Fight(const Sight::Unit& enemy);
    void MoveInFight(const Sight::Unit& enemy, float shootingRange);
    const Vec2* FindSuppliesInFight() const;
    void PursueGoal();
    void GoToGoal();
    bool ShouldInteract(Vec2 step) const;
    void Explore();
    void WaitForWave();
    void WalkTo(float x, float tolerance = 0.3f);
    void RunTo(float x, float tolerance = 0.3f);
    void TakeCover(float x);
    void BackAway();
    double UpdateStandingTime();

    float PlayerX() const { return m_Sight.PlayerPosition.x; }
    float DistanceTo(float x) const { return std::abs(x - PlayerX()); }
    float GetWayCost(float x) const;
    bool HasSeenNoEnemyForLong() const;
    bool HasTimeForErrands() const;
    bool WasLastHitHeavy() const { return m_LastDamageShare > HeavyHitShare; }
    bool IsOutOfAmmo() const { return m_Sight.MagazineAmmo + m_Sight.ReserveAmmo == 0 && !m_Sight.HasAmmoInOtherWeapon; }
    const Vec2* FindNearest(const std::vector<Vec2>& positions) const;
    const Vec2* FindSupplies() const;
    std::optional<float> FindCover() const;
    float GetSaferSide() const;
    std::ptrdiff_t CountEnemies(float x, float maxDistance) const;
    std::ptrdiff_t CountEnemiesOnWay(float x) const;

    // goal.cpp
    std::optional<Vec2> ChooseGoal();
    std::optional<Vec2> FindNeededCabinet() const;
    void UpdateFront();
    void UpdateFlag(Vec2 flag);
    Vec2 ChoosePositionAtFront(Vec2 flag);

    // shopping.cpp
    void BuyOnPanel();
    bool TryGoShopping();
    void BuyFromWeaponList(const SceneObject& weaponShop);
    std::vector<Sight::Fixture> FindOpenShops() const;
    Ref<Shop> ChooseShop() const;
    bool IsAtShop() const;
    std::optional<float> FindPost() const;
    void RememberCrowd();
    bool IsOverrun(float x) const;

    // sneaking.cpp
    bool TrySneak();
    bool TryAvoidGuards();
    bool UpdateNoticedDanger(bool isInDanger);
    bool TryWaitForGuards(bool isWatched);
    void WaitInHidingPlace();
    float GetNextX(Vec2 destination) const;
    void UpdateGuards();
    void UpdateGuard(const Sight::Unit& seenGuard);
    Guard* FindRememberedGuard(const Sight::Unit& seenGuard);
    void AddGuard(const Sight::Unit& unit);
    void AddGuardOutsideView();
    static void WalkOnOutOfView(Guard& guard, float walkedDistance);
    static bool ProbablyKeepsLookingAwayFrom(const Guard& guard, float x);
    bool MaySee(const Guard& guard, float x) const;
    const Guard* FindThreat(float x) const;
    const Guard* FindVictim() const;
    bool CanStrikeFromBehind(const Guard& guard) const;
    bool IsSeenByOthers(const Guard& victim, float x) const;
    void Evade(float maxHidingDistance);
    std::optional<float> FindHidingPlace(float maxDistance, bool mayBeSeenHiding) const;

    // lessons.cpp
    bool TryFollowLesson();

    struct DelayedSight {
        double CapturedAt;    // real seconds
        Sight Content;
    };
    std::deque<DelayedSight> m_NewSights;    // the autopilot hasn't reacted to these yet, the oldest first
    Sight m_Sight;                           // the newest one to which the autopilot has reacted
    Hands m_Hands;
    double m_NextDecisionAt = 0;    // real seconds
    Ref<GameModeBase> m_Mode;
};
}
