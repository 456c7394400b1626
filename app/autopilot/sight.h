#pragma once

#include "engine/scene/scene_object.h"

#include <optional>
#include <string>
#include <vector>

namespace Korvane {
/// What a player can tell from the screen at one moment. Whatever lies outside the picture or behind a wall isn't in it.
struct Sight {
    struct Person {
        Vec2 Place;
        bool FacesLeft;

        bool Faces(float x) const { return FacesLeft == (x < Place.x); }
    };

    /// A door, stall or cabinet.
    struct Fixture {
        Ref<SceneObject> What;
        double ServesFrom = 0;     // real seconds; a stall without goods never does
        int Price = 0;             // at a stall
        bool IsBuiltUp = false;    // a building site where something stands
        bool IsOpen = false;       // a rack whose window shows what it sells
    };

    Rect View;    // the part of the world that the picture shows

    // Himself.
    Vec2 Me;
    float Health = 0;    // of all he can have, 0 to 1
    float Range = 0;     // of the weapon in his hand, in units
    int Rounds = 0, Reserve = 0;
    bool IsShortOfRounds = false;
    bool IsReloading = false;
    bool IsCrouching = false;
    bool HasOtherWeapon = false;     // with rounds
    bool HasPrimaryAgain = false;    // it hangs on his back, with rounds
    int Grenades = 0, HealItems = 0;
    bool CanSprint = false;    // there is stamina left

    // The others.
    std::vector<Person> Enemies;     // who fight
    std::vector<Person> Watchers;    // guards and cameras that haven't noticed him
    std::vector<Vec2> Friends;       // who go with him on the ground

    // Things on the ground.
    std::vector<Vec2> Ammo, Medicine, Weapons, SpareGrenades, HidingPlaces;
    std::vector<Fixture> Fixtures;

    // The buttons that appear when there is something to do.
    std::string Use;    // what the button says; empty without one
    bool IsHidden = false;
    bool IsVisible = false;    // says the display: somebody is about to notice him
    bool IsAlarm = false;

    // What he is taught.
    std::string Lesson;                                 // empty outside one
    bool IsToldSomething = false, HasReadIt = false;    // the second when he may close it

    /// None unless he stands in a battle, armed.
    static std::optional<Sight> Take();
};
}
