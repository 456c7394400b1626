#include "game/player/player_controller.h"

#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/game_setting_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/agility.h"
#include "game/player/emotes.h"
#include "game/player/interactor.h"
#include "game/player/perk_ability.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/protections.h"
#include "game/player/shield_ability.h"
#include "game/player/take_down.h"

namespace Korvane {
namespace {
constexpr float MoonSpeedFactor = 0.8f;
constexpr Vec2 LocalPlayerHealthBarSize{1.15f, 0.12f};    // units; larger than the bars of other characters
constexpr float MinMoveThatEndsEmotes = 0.1f;             // speed; 1 is 10 units a second

/// Draws this character in front of the other characters.
void BringToFront(const SceneObject& character)
{
    for (const auto& group : character.AllInChildren<SortingGroup>())
        ++group->m_Level;
    for (const auto& part : character.AllInChildren<Visible>())
        part->SetOrder(part->Order(), part->Level());    // sorts the part again, with the new level of its group
}
}

void PlayerController::OnCreate()
{
    Base::OnCreate();
    m_Agility = Get<Korvane::Agility>();    // with its namespace, because this class has a function of the same name
    m_Supplies = Get<PlayerSupplies>();
    m_Emotes = Get<Emotes>();
    m_Protections = Get<Protections>();
    m_TakeDown = GetInChildren<TakeDown>();
    Receive("SetFlipped", &PlayerController::SetFlipped, From::Owner);
    Receive("SyncAltWeapon", &PlayerController::SyncAltWeapon, From::Owner);
    Receive("ShowRespawnTimer", &PlayerController::ShowRespawnTimer, From::Owner);
    Receive("HandlePlayerRespawn", &PlayerController::HandlePlayerRespawn, From::Owner);
    Receive("ProcessKill", &PlayerController::ProcessKill, From::Master);
    Receive("GiveAmmo", &PlayerController::GiveAmmo, From::Master);
}

/// Enters the match if the character comes from the pool again: its last player has left, and its new one has loaded late. The first time,
/// `OnInitialize` does this.
void PlayerController::OnEnable()
{
    Base::OnEnable();
    if (!IsInitialized())
        return;
    m_Flipped = false;    // the last player may have faced left, and the new player's machine only sends changes
    Start(CoEnterMatch());
}

/// Prepares the character when it is created. Called only once, and not again after a respawn.
void PlayerController::OnInitialize()
{
    if (IsMine()) {
        s_Instance = *this;
        GameSettingManager::Instance().OnGameSettingUpdated().Add(this, &PlayerController::UpdateGameSettings);
        RenewKit();
        HitVFX().m_HPSlider->m_Size = LocalPlayerHealthBarSize;
        HitVFX().m_HPSlider->m_HealthyAlpha = 1;    // other characters' bars are pale while they are healthy
        Object().Child("Halo").SetActive(true);
        BringToFront(Object());    // other players may start at the same position
    } else {
        UpdateLayerToAlly();    // for the physics of this machine, other players are allies
    }
    Base::OnInitialize();
    Start(CoEnterMatch());
}

void PlayerController::UpdateLayerToAlly()
{
    m_TakeDown->Object().SetActive(false);    // the other player's own machine looks for victims of takedowns
    const int ally = Layers::Index("Ally");
    for (const auto& collider : Colliders())
        collider->Object().SetLayer(ally);
}

Routine PlayerController::CoEnterMatch()
{
    co_await InGameManager::CoAwaitBegin();
    Bind();
}

/// Prepares the character at the start of the match and after each respawn. Runs on all machines.
void PlayerController::Bind()
{
    const bool isMine = IsMine();
    StopRegeneration();    // for the local player, `BindLocalPlayer` starts it again; other players regenerate on their own machines
    if (isMine)
        BindLocalPlayer();
    // Other players' characters are moved by the positions that their machines send, and not by the physics.
    Body().SetKinematic(!isMine);
    Body().SetGravityScale(1);    // the usual gravity; the call also wakes the body, which may have fallen asleep
    m_CoShowRespawnTimer.Stop();
    m_RespawningText->SetVisible(false);
    m_WeaponName->SetText("");
    constexpr bool isShieldInHand = true;
    Get<ShieldAbility>()->SetBallisticShieldVisibility(isShieldInHand);    // does nothing without a shield
    m_Supplies->StopThrow();
    UpdateGameSettings();    // shows or hides the crosshair, as the player's settings say

    InGameUnitManager::Instance().AddAlly(*this);
    InGameManager::Instance().AddPlayer(OwnerNumber(), *this);
    InGameManager::Instance().SetPlayerSpawned(*this);    // raises `OnPlayerSpawned`
}

/// Prepares the local player's character for its next life, as a part of `Bind`: adds the listeners, which `EndLife` has removed, and sets
/// the values of the kit.
void PlayerController::BindLocalPlayer()
{
    Health().OnHit().Add(this, &PlayerController::HandleHit);
    Health().OnHeal().Add(this, &PlayerController::HandleHeal);
    Armor()->OnHit().Add(this, &PlayerController::HandleArmorHit);
    Armor()->OnRepair().Add(this, &PlayerController::HandleArmorRepair);
    const bool hasMode = GameModeBase::Instance() != nullptr;    // without a mode, the values of the template stay
    if (hasMode)
        ApplyKit();
    m_Agility->BeginLife(m_Kit);
    StartRegeneration();
}

/// Gives the local player's character the health, armor, speed, supplies and looks of the kit. `Health` and `Armor` send their values to
/// the other machines by themselves.
void PlayerController::ApplyKit()
{
    constexpr Equipment noChestGear = Equipment::None;
    Health().Initialize(this, m_Kit.Health);
    Armor()->Initialize(m_Kit.Armor, m_Kit.MaxArmor);
    Armor()->m_AbsorptionRate = m_Kit.AbsorptionRate;
    m_MoveSpeed = m_Kit.MoveSpeed;
    m_Supplies->Reset(m_Kit);
    HitVFX().SetOriginalSpriteColor(m_Kit.Tint);
    CosmeticController()->SetGears(m_Kit.Loadout.Hat, m_Kit.Loadout.Back, noChestGear);
    if (m_Kit.AreProfileBonusesCounted())    // modes that ignore the profile, such as the tutorials, set no records in it either
        InGameManager::UpdateBestVital(m_Kit.Health);
}

/// Starts the regeneration of health and armor, once a second, if the perk or the gear provides it.
void PlayerController::StartRegeneration()
{
    const auto setRate = [](TimedRecovery& recovery, float pointsPerSecond) {
        recovery.m_Amount = pointsPerSecond;
        recovery.SetEnabled(pointsPerSecond > 0);
    };
    const auto gearHealth = static_cast<float>(m_Kit.GearBonusPoints(GearStat::HealthRegeneration));
    const auto gearArmor = static_cast<float>(m_Kit.GearBonusPoints(GearStat::ArmorRegeneration));
    setRate(*Get<AutoHeal>(), m_Kit.LevelBonus(PerkStat::HealthRegeneration) + gearHealth);
    setRate(*Get<AutoRepair>(), gearArmor);
}

void PlayerController::StopRegeneration()
{
    Get<AutoHeal>()->SetEnabled(false);
    Get<AutoRepair>()->SetEnabled(false);
}

/// Shows the living local player's crosshair, if the settings say so. The characters of other players have none.
void PlayerController::UpdateGameSettings()
{
    const bool isChosen = GameSettingManager::Instance().m_Crosshair == VFX::Crosshair::On;
    m_Crosshair->Object().SetActive(IsMine() && Health().Alive() && isChosen);
}

void PlayerController::SetControllable()
{
    if (Health().Dead())
        throw Error("The player can't control a dead character");
    m_Control = true;
}

/// Handles the local player's input, except for the fire buttons. The character moves in the next physics step.
void PlayerController::OnFrame()
{
    const bool canControl = IsMine() && m_Control;    // `m_Control` is false while the player is dead
    if (!canControl)
        return;
    const auto& input = InGameInputManager::Instance();
    if (input.IsOn(BattleInput::Emotes) && CanPlayEmotes())
        m_Emotes->Play();
    if (m_Emotes->IsPlaying())
        m_Emotes->UpdateTime();    // finishes the emote when its animation has ended
    if (m_TakeDown->IsPerforming()) {
        m_Movement = 0;
        return;
    }
    HandleLeapInput();
    if (Leaping())
        m_Movement = m_Agility->HandleLeapMovement();
    else
        Walk();
    HandleActions();
    UpdateCrouching();
    TakeDownOrInteract();
    const bool canRecoverStamina = !m_TacticalSprinting;
    m_Agility->UpdateStamina(canRecoverStamina);
}

void PlayerController::UpdateCrouching()
{
    const auto& input = InGameInputManager::Instance();
    const bool wantsToSprint = input.IsOn(BattleInput::Sprint);
    m_Crouching = input.IsOn(BattleInput::Crouch) && !wantsToSprint;
    if (m_Crouching || wantsToSprint)
        m_Emotes->Finish();
    HumanoidAnimationController().SetCrouching(m_Crouching);
}

/// Takes down an enemy beside the character, or uses an object there, if the player requests it.
void PlayerController::TakeDownOrInteract()
{
    const auto& input = InGameInputManager::Instance();
    if (input.IsOn(BattleInput::TakeDown) && m_TakeDown->CanPerform()) {
        m_Emotes->Finish();
        m_TakeDown->Perform();
    } else if (input.IsOn(BattleInput::Interact)) {
        m_Emotes->Finish();
        Get<Interactor>()->Interact();
    }
}

bool PlayerController::CanPlayEmotes() const
{
    constexpr float MinMovement = 0.5f;    // position of the movement stick, 0 to 1; less counts as standing still
    const auto& input = InGameInputManager::Instance();
    const bool isEmoteReady = !m_Emotes->IsLocked() && !m_Emotes->IsPlaying();
    const bool isBusy = IsReloading() || m_Sprinting || Leaping() || m_TakeDown->IsPerforming();
    const bool wantsToMove =
        input.IsOn(BattleInput::Sprint) || input.IsOn(BattleInput::Crouch) || std::abs(input.HorizontalMovement()) >= MinMovement;
    return isEmoteReady && !isBusy && !wantsToMove;
}

/// Does what the buttons for weapons, grenades, healing and the perk ability request. Each of these actions ends an emote.
void PlayerController::HandleActions()
{
    struct Action {
        BattleInput Input;
        void (*Do)(PlayerController& player);
    };
    static constexpr Action actions[] = {
        {BattleInput::Reload, [](auto& player) { player.CheckReload(); }},
        {BattleInput::SwitchWeapon, [](auto& player) { player.SwitchWeapon(); }},    // takes the weapon on the ground
        {BattleInput::Grenade, [](auto& player) { player.m_Supplies->ThrowGrenade(); }},
        {BattleInput::Heal, [](auto& player) { player.m_Supplies->UseHealItem(); }},
        {BattleInput::SwapWeapon, [](auto& player) { player.SwapWeapon(); }},    // takes the second weapon into the hands
        {BattleInput::UsePerkAbility, [](auto& player) { player.UsePerkAbility(); }},
    };
    for (const auto& action : actions) {
        if (!InGameInputManager::Instance().IsOn(action.Input))
            continue;
        m_Emotes->Finish();
        action.Do(*this);
    }
}

/// Uses the ability of the player's perk. The character has the abilities of all perks as components.
void PlayerController::UsePerkAbility()
{
    Object().Each<IPerkAbility>([this](IPerkAbility& ability) {
        if (m_Kit.Has(ability.Perk()))
            ability.UsePerkAbility();
    });
}

/// Moves the character at the speed that `OnFrame` has calculated.
void PlayerController::OnPhysicsStep()
{
    const bool isPlaying = CurrentWeapon() != nullptr;    // players have no weapon before the match and while they are dead
    if (!IsMine() || !isPlaying)
        return;
    float speed = m_Movement;
    if (IsReloading()) {
        speed += speed * m_Kit.Bonus(Skill::Fugitive);
        if (Health().IsNearDeath())
            speed += speed * m_Kit.Bonus(Skill::SurvivalInstinct);
    }
    if (std::abs(speed) >= MinMoveThatEndsEmotes)
        m_Emotes->Finish();
    if (InGameEnvironmentManager::IsMoon())
        speed *= MoonSpeedFactor;
    CharacterController().Move(speed);
}

void PlayerController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (IsMine())
        HandleFireInput();
    else
        HideLabelsOverOthers();
    UpdateFacing();
}

/// Hides the ammo and the weapon's name above another player's character while they would cover those of the local player, or of a player
/// who has joined earlier.
void PlayerController::HideLabelsOverOthers()
{
    const auto players = InGameManager::Instance().GetAlivePlayers();
    const auto hideIfCovering = [&](const auto& labelOf) {
        const Ref<WorldLabel> label = labelOf(*this);
        const auto covers = [&](const Ref<PlayerController>& other) {
            const bool comesFirst = other->IsMine() || other->OwnerNumber() < OwnerNumber();
            return comesFirst && label->Covers(*labelOf(*other));
        };
        label->SetVisible(std::ranges::none_of(players, covers));
    };
    hideIfCovering([](const PlayerController& player) { return player.CharacterUI().m_AmmoText; });
    hideIfCovering([](const PlayerController& player) { return player.m_WeaponName; });
}
}
