#pragma once

#include "engine/scene/scene_object.h"

#include <optional>
#include <string>
#include <vector>

namespace Korvane {
inline Vec2 BodyCenter(Vec2 ground) { return ground + Vec2{0, 1}; }

/// What a player can learn from the screen at one moment. It contains nothing that is outside the view or behind a wall.
struct Sight {
    struct Unit {
        Vec2 Position;
        bool FacesLeft;

        bool Faces(float x) const { return FacesLeft == (x < Position.x); }
    };

    /// A door, a shop or a resupply cabinet.
    struct Fixture {
        Ref<SceneObject> Object;
        double UsableAt = 0;              // the `Time::RealNow` from which the player can use it; infinite if waiting doesn't help
        int Price = 0;                    // of what a shop sells
        bool HasBuilding = false;         // only of a shop that sells a building: the building stands already
        bool IsWeaponListOpen = false;    // a weapon shop whose list of weapons is on the screen
    };

    Rect View;    // the part of the world that is on the screen

    // The player.
    Vec2 PlayerPosition;
    float Health = 0;         // share of the maximum, 0 to 1
    float WeaponRange = 0;    // units
    int MagazineAmmo = 0, ReserveAmmo = 0;
    bool IsLowOnAmmo = false;
    bool IsReloading = false;
    bool IsCrouching = false;
    bool HasAmmoInOtherWeapon = false;
    bool CanSwitchToPrimary = false;    // the other weapon has ammo and is the primary weapon of the loadout
    int Grenades = 0, HealItems = 0;
    bool CanSprint = false;    // there is enough stamina

    // Other units.
    std::vector<Unit> Enemies;          // without `UnawareGuards`
    std::vector<Unit> UnawareGuards;    // guards and cameras that haven't noticed anybody
    std::vector<Vec2> Allies;           // on the ground, without other players

    // Positions of objects. An ammo box, for instance, is in `Ammo`, a supply box in both `Ammo` and `Medicine`.
    std::vector<Vec2> Ammo, Medicine, Weapons, SpareGrenades, HidingPlaces;
    std::vector<Fixture> Fixtures;

    // The display.
    std::string InteractText;    // text of the interact button; empty if the button is hidden
    bool IsInHidingPlace = false;
    bool IsAboutToBeNoticed = false;    // the display warns that somebody is about to notice the player
    bool IsAlarm = false;               // in a stealth mission, the alarm has been raised

    // The panel of a tutorial.
    std::string LessonText;         // empty if there is no panel
    bool IsLessonNotice = false;    // the panel only informs the player, who has to close it
    bool CanCloseNotice = false;    // the notice has been shown for long enough

    /// Returns what the local player sees now, or null if the player isn't alive and armed in a match.
    static std::optional<Sight> Capture();
};
}
