#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"

namespace Korvane {
class PlayerController;

/// A character that can be killed from behind without a sound.
class ITakeDownable {
public:
    virtual ~ITakeDownable() = default;
    virtual bool CanTakeDown() const = 0;
    /// Kills this character while the attacker holds it. The victim turns to the side that the attacker faces.
    virtual void TakeDown(int attackerViewID, bool faceLeft) = 0;
};

class ITakeDownActor {
public:
    virtual ~ITakeDownActor() = default;
    virtual int ViewID() const = 0;
    virtual SceneObject& TakeDownVictimPosition() const = 0;
};

/// Lets the player kill unaware enemies from behind in stealth missions. Its trigger in front of the character finds the enemy.
class TakeDown : public Component, public ITakeDownActor {
public:
    Ref<SceneObject> m_TakeDownPosition;    // where the victim is held; set in `content/templates`

    int ViewID() const override;
    SceneObject& TakeDownVictimPosition() const override { return *m_TakeDownPosition; }

    bool IsPerforming() const { return m_IsPerforming; }
    /// Whether an enemy is in reach who can be taken down now.
    bool CanPerform() const;
    /// Takes down the enemy in reach. Must only be called if `CanPerform()` is true.
    void Perform();
    /// Ends a running takedown, because the player has died.
    void Stop();

private:
    void OnCreate() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnFrame() override;
    Routine CoFinish();

    Ref<PlayerController> m_Player;
    Ref<ITakeDownable> m_Victim;    // the enemy in reach
    bool m_IsPerforming = false;
    RoutineHandle m_CoFinish;
};
}
