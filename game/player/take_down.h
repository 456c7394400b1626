#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"

namespace Korvane {
class PlayerController;

/// Who can be overcome from behind, without a sound.
class ITakeDownable {
public:
    virtual ~ITakeDownable() = default;
    virtual bool CanTakeDown() const = 0;
    /// `flip`: the attacker faces left. The master lets the victim hang in his arms and die.
    virtual void TakeDown(int attackerViewID, bool flip) = 0;
};

/// Who does it.
class ITakeDownActor {
public:
    virtual ~ITakeDownActor() = default;
    virtual int ViewID() const = 0;
    virtual SceneObject& TakeDownVictimPosition() const = 0;
};

/// The player's reach, a trigger before his chest: in stealth missions it finds whom he can overcome.
class TakeDown : public Component, public ITakeDownActor {
public:
    Ref<SceneObject> m_TakeDownPosition;    // of the victim; set by the template

    int ViewID() const override;
    SceneObject& TakeDownVictimPosition() const override { return *m_TakeDownPosition; }

    bool IsPerforming() const { return m_IsPerforming; }
    /// Whether he has somebody in reach, right now.
    bool CanPerform() const;
    void Perform();
    /// The fallen lets go.
    void Stop();

private:
    void OnCreate() override;
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnFrame() override;
    Routine CoFinish();

    Ref<PlayerController> m_Player;
    Ref<ITakeDownable> m_Victim;    // in reach
    bool m_IsPerforming = false;
    RoutineHandle m_CoFinish;
};
}
