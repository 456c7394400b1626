#include "engine/drawing/sprite.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/battle/player_indicator.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/player_perk.h"
#include "game/kinds/items.h"
#include "game/modes/framework/foremost_player.h"
#include "game/player/player_controller.h"
#include "game/player/room_kits.h"
#include "game/player/sentry_gun_ability.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/mission_zones.h"
#include "game/weapons/blast.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_table.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// This program hosts a match. A guest has a soldier and sends messages that the game itself never sends.
class HostileGuestTest : public RoomServerTest {
protected:
    HostileGuestTest()
    {
        Create(Connect(RoomClient::Main(), "Host"), "Cellar");
        Join(m_Guest, "Cellar");
        Scenes::Load("EmptyField");
        Frames(2);
        NetworkObjects::Create("Player", {20, 0});
        m_Soldier = CreateAsGuest("Player", {12, 0});
        EXPECT_TRUE(Until([] { return InGameManager::HasBegun() && InGameManager::Instance().Players().size() == 2; }));
    }

    int CreateAsGuest(const std::string& what, Vec2 place = {})
    {
        const int id = m_Guest.AllocateId();
        m_Guest.SendToOthers(PeerMessage::Created, {id, what, place, Turn{}});
        return id;
    }
    void CallAsGuest(int id, std::string name, ValueList arguments)
    {
        m_Guest.Send(PeerMessage::Called, {id, std::move(name), std::move(arguments)}, ReceiverCode(To::Others));
    }
    /// Lets the guest fire a projectile upwards, where it hits nobody.
    void Launch(int weapon)
    {
        CallAsGuest(weapon, "LaunchProjectileInternal",
                    {Vec2{12, 1}, Vec2{0, 1}, 1.0f, 1, 100.0f, 1, 0.0f, 0.0f, ToValue(Weapon::SpecialDamageType::Generic), 0.0f});
    }
    /// Waits until all messages sent so far have arrived, then runs a few frames.
    void Settle()
    {
        int heard = 0;
        const auto listener = RoomClient::Main().On.Custom.Add([&](uint8_t code, const ValueList&, int) { heard += code == 99; });
        m_Guest.SendEvent(99, {}, To::All);
        EXPECT_TRUE(Until([&] { return heard > 0; }));
        RoomClient::Main().On.Custom.Remove(listener);
        Frames(5);
    }

    static Weapon::WeaponBase* WeaponOf(int id)
    {
        const auto identity = NetworkIdentity::Find(id);
        return identity ? identity->Get<Weapon::WeaponBase>().Get() : nullptr;
    }
    static BaseCharacterController& SpawnEnemy(float x)
    {
        auto& enemy = InGameUnitManager::Instance().SpawnEnemy("Enemy", {x, 0});
        enemy.m_Active = false;
        enemy.Armor()->Initialize(0, 100);
        return enemy;
    }
    static std::string RifleName() { return Weapon::WeaponTable::Instance().Named("Weapon_AK47").m_WeaponName; }

    RoomClient& m_Guest = Connect("Guest");
    int m_Soldier = 0;
};

ValueList Damage(float amount, Weapon::DamageType type = Weapon::DamageType::Bullet)
{
    return {0, 0, amount, ToValue(type), 1.0f, ToValue(Weapon::SpecialDamageType::Generic), 0};
}
}

TEST_F(HostileGuestTest, NeitherKillsNorSavesByAWord)
{
    auto& host = PlayerController::Instance()->Health();
    auto& enemy = SpawnEnemy(15).Health();
    const float whole = enemy.Value();
    CallAsGuest(host.ViewId(), "TakeDamage", Damage(1e9f));
    CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(-3e38f));
    CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(1e9f));
    CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(1e9f, Weapon::DamageType::Burning));
    CallAsGuest(enemy.ViewId(), "OverHeal", {0, 10.0f, 3e38f, ToValue(HealthHealType::HealingWeapon)});
    CallAsGuest(enemy.ViewId(), "OverHeal", {0, 3e38f, 3e38f, ToValue(HealthHealType::HealingWeapon)});
    CallAsGuest(enemy.ViewId(), "Heal", {0, -1e9f, ToValue(HealthHealType::HealingWeapon)});
    CallAsGuest(enemy.Get<Armor>()->ViewId(), "Repair", {0, -1e9f, ToValue(ArmorRepairType::HealingWeapon)});
    Settle();
    EXPECT_TRUE(host.Alive());
    EXPECT_EQ(enemy.Value(), whole);
    CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(300, Weapon::DamageType::Burning));    // damage from the guest's own fire is accepted
    Settle();
    EXPECT_LT(enemy.Value(), whole);
    EXPECT_LE(enemy.OverValue(), enemy.MaxValue());
    EXPECT_GE(enemy.Get<Armor>()->Value(), 0);
}

TEST_F(HostileGuestTest, IsCreditedWithWhomHisFireKills)
{
    auto& enemy = SpawnEnemy(15).Health();
    enemy.Initialize(enemy.CharacterController(), 10);
    for (int tick = 0; tick < 3; ++tick)    // the guest still reports damage until it learns of the death
        CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(300, Weapon::DamageType::Burning));
    Settle();
    EXPECT_TRUE(enemy.Dead());
    EXPECT_EQ(InGameManager::Instance().Bodycount(), 1);
}

TEST_F(HostileGuestTest, BurnsNobodyFasterThanFireDoes)
{
    auto& enemy = SpawnEnemy(15).Health();
    enemy.Initialize(enemy.CharacterController(), 1e6f);
    int ticks = 0;
    enemy.OnHit().Add([&](Health&, const Weapon::DamageInfo&) { ++ticks; });
    for (int i = 0; i < 300; ++i)
        CallAsGuest(enemy.ViewId(), "TakeDamage", Damage(300, Weapon::DamageType::Burning));
    Settle();
    EXPECT_GE(ticks, 2);    // after a delay in the network, this many may arrive at once
    EXPECT_LE(ticks, 10);
}

TEST_F(HostileGuestTest, BringsOnlyHisSoldierAndHisWeapons)
{
    const auto count = [](std::string_view name) {
        return std::ranges::count_if(NetworkIdentity::All(), [&](const auto& identity) { return identity->Object().Name() == name; });
    };
    const auto soldiers = count("Player"), enemies = count("Enemy");
    for (int i = 0; i < 250; ++i) {
        for (const std::string& what : {std::string("Enemy"), std::string("Player"), std::string("ThrowingExplosiveGrenade"), RifleName()})
            CreateAsGuest(what, {100, 0});
    }
    Settle();
    EXPECT_EQ(count("Player"), soldiers);
    EXPECT_EQ(count("Enemy"), enemies);
    EXPECT_EQ(count("ThrowingExplosiveGrenade"), 0);
    const auto his = std::ranges::count_if(NetworkIdentity::All(), [&](const auto& identity) {
        return RoomClient::CreatorOf(identity->Id()) == m_Guest.LocalPlayer().Number;
    });
    EXPECT_GT(his, 150);    // a player who respawns again and again still needs new weapons
    EXPECT_LE(his, 202);
}

TEST_F(HostileGuestTest, HangsNoWeaponBelowItself)
{
    const int one = CreateAsGuest(RifleName()), two = CreateAsGuest(RifleName());
    CallAsGuest(one, "SyncSubWeapon", {one});
    CallAsGuest(one, "SyncSubWeapon", {two});
    CallAsGuest(two, "SyncSubWeapon", {one});
    Settle();
    ASSERT_NE(WeaponOf(one), nullptr);
    EXPECT_EQ(WeaponOf(one)->m_SubWeapon, WeaponOf(two));
    EXPECT_EQ(WeaponOf(two)->m_SubWeapon, nullptr);
    EXPECT_EQ(WeaponOf(two)->Owner(), nullptr);    // this call must return: a cycle of weapons would make it endless
}

TEST_F(HostileGuestTest, TakesNothingOutOfAHand)
{
    auto& ally = *InGameUnitManager::Instance().SpawnAlly("Ally", {18, 0}).Get<HumanoidCharacterController>();
    const int held = ally.GenerateWeapon(Equipment::Weapon_AK47).ViewId(), free = CreateAsGuest(RifleName());
    for (const int weapon : {held, free}) {
        CallAsGuest(weapon, "SyncCurrentAmmo", {7, 3});    // the guest loads a free weapon before taking it
        CallAsGuest(weapon, "SyncOwner", {m_Soldier, true});
    }
    CallAsGuest(m_Soldier, "SyncAltWeapon", {held});
    CallAsGuest(held, "DestroyImmediate", {});
    Settle();
    ASSERT_NE(WeaponOf(held), nullptr);
    EXPECT_EQ(WeaponOf(held)->Owner(), &ally.Object());
    EXPECT_EQ(WeaponOf(free)->Owner(), &NetworkIdentity::Find(m_Soldier)->Object());
    EXPECT_NE(WeaponOf(held)->m_CurrentAmmoInClip, 7);
    EXPECT_EQ(WeaponOf(free)->m_CurrentAmmoInClip, 7);

    const int gift = CreateAsGuest(RifleName());
    EXPECT_TRUE(Until([&] { return WeaponOf(gift) != nullptr; }));
    PlayerController::Instance()->PickupWeapon(*WeaponOf(gift));
    CallAsGuest(gift, "SyncCurrentAmmo", {0, 0});
    Settle();
    EXPECT_GT(WeaponOf(gift)->m_CurrentAmmoInClip, 0);
}

TEST_F(HostileGuestTest, LeavesHisPlaceToAFriendWhoLoadsLate)
{
    CallAsGuest(m_Soldier, "SetFlipped", {true});
    Settle();
    m_Guest.LeaveRoom();
    EXPECT_TRUE(Until([] { return InGameManager::Instance().Players().size() == 1; }));
    auto& late = Join(Connect("Mira"), "Cellar");
    const int soldier = late.AllocateId();
    late.SendToOthers(PeerMessage::Created, {soldier, std::string("Player"), Vec2{12, 0}, Turn{}});
    EXPECT_TRUE(Until([] { return InGameManager::Instance().GetAlivePlayers().size() == 2; }));
    EXPECT_FALSE(NetworkIdentity::Find(soldier)->Get<PlayerController>()->Flipped());
}

TEST_F(HostileGuestTest, LeavesWithoutAFriendWhoHasHisSoldier)
{
    m_Guest.SendToOthers(PeerMessage::Destroyed, {m_Soldier});
    Settle();
    auto& late = Join(Connect("Mira"), "Cellar");
    late.SendToOthers(PeerMessage::Created, {late.AllocateId(), std::string("Player"), Vec2{12, 0}, Turn{}});
    EXPECT_TRUE(Until([] { return InGameManager::Instance().GetAlivePlayers().size() == 2; }));
    m_Guest.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 2; }));
    Frames(5);
    EXPECT_EQ(InGameManager::Instance().GetAlivePlayers().size(), 2u);
}

TEST_F(HostileGuestTest, TakesNobodysWeaponWithHimWhenHeLeaves)
{
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    CallAsGuest(rifle, "DestroyImmediate", {});
    Settle();
    auto& player = *PlayerController::Instance();
    constexpr bool isCurrentWeapon = true;
    player.ReplaceWeapon(player.CreateWeapon(Equipment::Weapon_AK47, isCurrentWeapon));    // the pool returns the guest's rifle
    m_Guest.LeaveRoom();
    EXPECT_TRUE(Until([] { return InGameManager::Instance().Players().size() == 1; }));
    Frames(5);
    EXPECT_TRUE(player.CurrentWeapon()->Object().IsActive());
}

TEST_F(HostileGuestTest, ShootsNoHarderThanHisWeapon)
{
    auto& near = SpawnEnemy(15).Health();
    near.Initialize(near.CharacterController(), 1e6f);
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    CallAsGuest(rifle, "ProcessDamage", {ToValue(ValueList{false, 1, near.ViewId(), 1e9f})});
    Settle();
    EXPECT_LT(near.Value(), 1e6f);
    EXPECT_GT(near.Value(), 9e5f);

    constexpr int Times = 1000;
    ValueList hits{false, Times};
    for (int i = 0; i < Times; ++i)
        hits.insert(hits.end(), {near.ViewId(), 1e9f});
    CallAsGuest(rifle, "ProcessDamage", {ToValue(hits)});
    Settle();
    EXPECT_GT(near.Value(), 8e5f);

    auto& far = SpawnEnemy(200).Health();
    const int16_t frag = static_cast<int16_t>(Equipment::Grenade_Frag);
    CallAsGuest(m_Soldier, "CreateGrenade", {frag, Vec2{12, 1}, Vec2{}, 1e9f, 1e6f, 0.0f});
    CallAsGuest(m_Soldier, "CreateGrenade", {frag, Vec2{200, 1}, Vec2{}, 100.0f, 5.0f, 0.0f});
    Settle();
    Advance(5);
    EXPECT_EQ(far.Value(), far.MaxValue());
}

TEST_F(HostileGuestTest, IsServedByWhatCanBeBought)
{
    const auto& launcher = Weapon::WeaponTable::Instance().Named("Weapon_RPG7");
    const int id = CreateAsGuest(launcher.m_WeaponName);
    CallAsGuest(id, "SyncOwner", {m_Soldier, true});
    Settle();
    const auto& weapon = *WeaponOf(id);
    EXPECT_EQ(weapon.GetExplosionRadius(), weapon.m_ExplosionRadius);
    EXPECT_EQ(Weapon::BunkerBusterBonus(m_Soldier), 0);

    constexpr int MoreThanAnybodyHas = 1000;
    m_Guest.SetPlayerProperties({{"PrimaryWeapon", ToValue(weapon.m_EquipmentType)},
                                 {"PrimaryWeaponUpgradeExplosionRadius", MoreThanAnybodyHas},
                                 {"SkillBunkerBuster", MoreThanAnybodyHas},
                                 {"SkillReinforcedObstacle", MoreThanAnybodyHas}});
    Settle();
    EXPECT_FLOAT_EQ(weapon.GetExplosionRadius(), 1.25f * weapon.m_ExplosionRadius);
    EXPECT_FLOAT_EQ(Weapon::BunkerBusterBonus(m_Soldier), 1);
    EXPECT_FLOAT_EQ(MaxOfAllPlayers([](const PlayerKit& kit) { return kit.Bonus(Skill::ReinforcedObstacle); }), 2);
}

TEST_F(HostileGuestTest, LeavesABoxForWhichHeHasNoRoom)
{
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    Settle();
    const auto findsFull = [&](PerkType host, PerkType guest, float reserve) {
        PlayerController::Instance()->m_Kit.Perk.perkType = host;
        m_Guest.SetPlayerProperties({{"PerkType", ToValue(guest)}});
        Settle();
        auto& weapon = *WeaponOf(rifle);
        weapon.m_CurrentAmmo = static_cast<int>(reserve * static_cast<float>(weapon.m_MaxAmmo));
        const Ref box = NetworkObjects::Create("SupportAmmoBox", {12, 0});
        Advance(1);
        const bool isLeft = box && box->IsActive();
        if (isLeft)
            NetworkObjects::Destroy(*box);
        return isLeft;
    };
    EXPECT_FALSE(findsFull(PerkType::Rifleman, PerkType::Rifleman, 0.9f));
    // The guest's own limit counts, though the host's perk could carry twice as much.
    EXPECT_TRUE(findsFull(PerkType::Support, PerkType::Rifleman, 1));
    EXPECT_FALSE(findsFull(PerkType::Rifleman, PerkType::Support, 1.5f));
}

TEST_F(HostileGuestTest, RewardsTheMedicWhoHealedHimNotTheHost)
{
    const int host = PlayerController::Instance()->ViewId();
    InGameManager::Instance().CreditHealing(m_Soldier, host);
    Settle();
    EXPECT_EQ(InGameManager::Instance().m_PerkBonusEXP, 0);
    CallAsGuest(host, "ProcessOverHeal", {});
    Settle();
    EXPECT_EQ(InGameManager::Instance().m_PerkBonusEXP, 1);
}

/// The host chooses at random how much ammo a fallen enemy's weapon holds.
/// Without a message, the guest's machine would leave its initial ammo in it.
TEST_F(HostileGuestTest, FindsAsManyRoundsInAFallenEnemysWeaponAsTheHost)
{
    auto& enemy = *SpawnEnemy(15).Get<HumanoidCharacterController>();
    auto& weapon = enemy.GenerateWeapon(Equipment::Weapon_AK47);
    weapon.m_CurrentAmmoInClip = 3;
    std::pair<int, int> heard;
    m_Guest.On.ObjectMessage.Add([&, id = weapon.ViewId()](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called && values.at(0).As<int>() == id && values.at(1).As<std::string>() == "SyncCurrentAmmo")
            heard = {values.at(2).As<ValueList>().at(0).As<int>(), values.at(2).As<ValueList>().at(1).As<int>()};
    });
    enemy.Health().Kill();
    EXPECT_TRUE(Until([&] { return heard.first == 3; }));
    EXPECT_EQ(heard.second, weapon.m_CurrentAmmo);
}

/// The host's machine decides what a flame hits and sends the guest who fired
/// it one message for all hits. Every player is informed about a throw.
TEST_F(HostileGuestTest, HearsOfHisHitsAndThrows)
{
    std::vector<std::string> heard;
    m_Guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called)
            heard.push_back(values.at(1).As<std::string>());
    });
    const int flames = CreateAsGuest(Weapon::WeaponTable::Instance().Named("Weapon_XM1FlameUnit").m_WeaponName);
    CallAsGuest(flames, "SyncOwner", {m_Soldier, true});
    Settle();
    int hurt = 0;
    for (const float x : {14.0f, 15.0f, 16.0f}) {
        auto& enemy = SpawnEnemy(x).Health();
        enemy.Initialize(enemy.CharacterController(), 1e6f);
        enemy.OnHit().Add([&](Health&, const Weapon::DamageInfo& hit) { hurt += hit.DamageType == Weapon::DamageType::Flame; });
    }
    CallAsGuest(flames, "LaunchProjectileInternal",
                {Vec2{12, 1}, Vec2{1, 0}, 7.0f, 1, 100.0f, 5, 0.1f, 0.0f, ToValue(Weapon::SpecialDamageType::Generic), 0.0f});
    EXPECT_TRUE(Until([&] { return hurt == 3; }));
    CallAsGuest(m_Soldier, "CreateGrenade", {static_cast<int16_t>(Equipment::Grenade_Frag), Vec2{12, 1}, Vec2{0, 1}, 1.0f, 1.0f, 0.0f});
    EXPECT_TRUE(Until([&] { return std::ranges::count(heard, "HearThrow") == 1; }));
    EXPECT_EQ(std::ranges::count(heard, "HearOfHit"), 1);
}

TEST_F(HostileGuestTest, TakesOffTheLimbThatHeHasHit)
{
    auto& enemy = *SpawnEnemy(15).As<HumanoidBaseController>();
    std::string lost;
    enemy.OnBodyAmputated().Add([&](const std::string& part) { lost += part; });
    CallAsGuest(enemy.ViewId(), "RecordHit", {std::string("UpperArmL"), Vec2{1, 0}});
    Settle();
    enemy.Health().Kill();
    EXPECT_EQ(lost, "UpperArmL");
}

/// The guest reports a hit only if it is at another limb than the last one. So the host reports
/// its own hits on this enemy: otherwise, the guest's next hit at the same limb wouldn't be sent.
TEST_F(HostileGuestTest, LearnsWhereTheHostHasHitHisEnemy)
{
    auto& enemy = *SpawnEnemy(15).As<HumanoidBaseController>();
    std::string told = "nothing";
    m_Guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called && values.at(1).As<std::string>() == "RecordHit")
            told = values.at(2).As<ValueList>().at(0).As<std::string>();
    });
    const auto hit = [&](const char* part) {
        enemy.OnBodyHit().Raise(enemy, *enemy.Object().FindBelow(part)->Get<Collider>(), Vec2{1, 0});
    };
    hit("LowerArmL");
    hit("Torso");
    hit("LowerArmL");
    Settle();
    EXPECT_EQ(told, "nothing");    // not needed before the guest has hit this enemy

    CallAsGuest(enemy.ViewId(), "RecordHit", {std::string("UpperArmL"), Vec2{1, 0}});
    Settle();
    hit("Torso");
    EXPECT_TRUE(Until([&] { return told.empty(); }));
}

TEST_F(HostileGuestTest, MakesOnlySoMuchAtOnce)
{
    const int flames = CreateAsGuest(Weapon::WeaponTable::Instance().Named("Weapon_XM1FlameUnit").m_WeaponName);
    CallAsGuest(flames, "SyncOwner", {m_Soldier, true});
    Settle();
    Advance(2);
    const auto before = NetworkIdentity::All().size();
    for (int i = 0; i < 300; ++i) {
        CallAsGuest(m_Soldier, "CreateGrenade", {static_cast<int16_t>(Equipment::Grenade_Claymore), Vec2{12, 1}, Vec2{}, 1.0f, 1.0f, 0.0f});
        CallAsGuest(m_Soldier, "DeployMedkit", {1e9f});
        Launch(flames);
    }
    Settle();
    const auto more = NetworkIdentity::All().size() - before;
    EXPECT_GT(more, 100u);
    EXPECT_LE(more, 160u);
}

TEST_F(HostileGuestTest, LaunchesNoFasterThanHisWeapon)
{
    const int launcher = CreateAsGuest(Weapon::WeaponTable::Instance().Named("Weapon_RPG7").m_WeaponName);
    CallAsGuest(launcher, "SyncOwner", {m_Soldier, true});
    Settle();
    Advance(2);
    const auto before = NetworkIdentity::All().size();
    for (int i = 0; i < 300; ++i)
        Launch(launcher);
    Settle();
    const auto rockets = NetworkIdentity::All().size() - before;
    EXPECT_GE(rockets, 4u);    // after a delay in the network, this many may arrive at once
    EXPECT_LE(rockets, 6u);    // no player can reload faster

    auto launched = rockets;
    for (int second = 0; second < 3; ++second) {
        std::this_thread::sleep_for(std::chrono::seconds(1));
        for (int i = 0; i < 100; ++i)
            Launch(launcher);
        Settle();
        launched = NetworkIdentity::All().size() - before;
    }
    EXPECT_LE(launched, rockets + 9);
}

/// The host must not forward these calls: the server removes a player who sends too many messages.
TEST_F(HostileGuestTest, LetsNobodyTalkForHim)
{
    int heard = 0;
    m_Guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        heard += news == PeerMessage::Called && values.at(0).As<int>() == m_Soldier;
    });
    const int health = NetworkIdentity::Find(m_Soldier)->Id();
    CallAsGuest(health, "Heal", {0, 1.0f, ToValue(HealthHealType::HealingWeapon)});
    CallAsGuest(health, "OverHeal", {0, 1.0f, 1.0f, ToValue(HealthHealType::HealingWeapon)});
    CallAsGuest(health, "Repair", {0, 1.0f, ToValue(ArmorRepairType::HealingWeapon)});
    CallAsGuest(health, "TakeDamage", Damage(1));
    CallAsGuest(health, "GiveBoost", {std::vector<uint8_t>{1}, std::vector<float>{1}, std::vector<float>{1}});
    Settle();
    EXPECT_EQ(heard, 0);
}

TEST_F(HostileGuestTest, MendsNoEnemy)
{
    auto& enemy = SpawnEnemy(15);
    auto& ally = InGameUnitManager::Instance().SpawnAlly("Ally", {18, 0});
    for (auto* unit : {&enemy, &ally}) {
        unit->Armor()->Initialize(10, 100);
        unit->Health().Initialize(unit, 10, 100);
        CallAsGuest(unit->Health().ViewId(), "Heal", {0, 50.0f, ToValue(HealthHealType::HealingWeapon)});
        CallAsGuest(unit->Health().ViewId(), "OverHeal", {0, 1000.0f, 1000.0f, ToValue(HealthHealType::HealingWeapon)});
        CallAsGuest(unit->Armor()->ViewId(), "Repair", {0, 50.0f, ToValue(ArmorRepairType::HealingWeapon)});
    }
    Settle();
    EXPECT_EQ(enemy.Health().Value() + enemy.Health().OverValue(), 10);
    EXPECT_EQ(enemy.Armor()->Value(), 10);
    EXPECT_GT(ally.Health().Value(), 50);
    EXPECT_EQ(ally.Armor()->Value(), 60);
}

/// The host sends several messages for each sentry gun. If a guest could request
/// any number of them, the server would remove the host for sending too much.
TEST_F(HostileGuestTest, BuildsNoSentryGunsWithoutEnd)
{
    int built = 0;
    m_Guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        built += news == PeerMessage::Created && values.at(1).As<std::string>() == "AllySentryGun";
    });
    for (int i = 0; i < 100; ++i) {
        CallAsGuest(m_Soldier, "CreateSentryGunFromMaster", {static_cast<int>(Equipment::Weapon_SentryGun), 0.0f});
        Settle();
        if (const auto* gun = NetworkIdentity::Find(m_Soldier)->Get<SentryGunAbility>()->Unit())
            CallAsGuest(m_Soldier, "TakeSentryGunFromMaster", {gun->ViewId()});
    }
    Settle();
    EXPECT_GE(built, 1);
    EXPECT_LE(built, 15);
}

TEST_F(HostileGuestTest, FillsNobodysScreen)
{
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    Settle();
    const double begun = ProcessorSeconds();
    const auto before = Scenes::FindAll<Sprite>().size();
    const std::vector<Vec2> places(10'000, Vec2{15, 1});
    const int vfx = VFXGenerator::Instance().ViewId();
    for (int i = 0; i < 5; ++i) {
        CallAsGuest(rifle, "CreateBloods", {places});
        CallAsGuest(rifle, "CreateHealImpacts", {places});
    }
    for (int i = 0; i < 400; ++i) {
        CallAsGuest(vfx, "CreateEjectingCaseInternal", {ToValue(WeaponCasingType::Rifle), Vec2{15, 1}, Vec2{1e9f, 1e9f}, 1e9f});
        CallAsGuest(vfx, "CreateDodgeTextInternal", {Vec2{15, 1}});
    }
    Settle();
    EXPECT_LT(Scenes::FindAll<Sprite>().size(), before + 1000);
    EXPECT_LT(ProcessorSeconds() - begun, 5);
}

TEST_F(HostileGuestTest, FillsNoFieldWithHisRemains)
{
    const auto remains = [] {
        return std::ranges::count_if(World::Get().Roots(),
                                     [](const auto& thing) { return thing->IsActive() && thing->Name() == "GoreArm"; });
    };
    for (int i = 0; i < 300; ++i) {
        CallAsGuest(m_Soldier, "SyncDead", {true, std::string()});
        CallAsGuest(m_Soldier, "HandlePlayerRespawn", {});
    }
    Settle();
    EXPECT_GT(remains(), 0);
    EXPECT_LE(remains(), 6);
}

TEST_F(HostileGuestTest, BlowsUpNothingWithoutItsCause)
{
    auto& enemy = SpawnEnemy(15).Health();
    auto& far = SpawnEnemy(200).Health();
    CallAsGuest(m_Soldier, "CreateInfernoExplosion", {m_Soldier, enemy.ViewId(), 1e9f});    // the guest hasn't set this enemy on fire
    CallAsGuest(m_Soldier, "CreateReactiveArmorExplosion", {Vec2{200, 1}});
    Settle();
    EXPECT_EQ(enemy.Value(), enemy.MaxValue());
    EXPECT_EQ(far.Value(), far.MaxValue());
}

TEST_F(HostileGuestTest, TakesHisWeaponsAlong)
{
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    Settle();
    ASSERT_NE(WeaponOf(rifle), nullptr);
    // A missing player, and the host, who would keep the guest's soldier.
    for (const int other : {77, RoomClient::Main().LocalPlayer().Number})
        m_Guest.SendToOthers(PeerMessage::HandedOver, {m_Soldier, other});
    m_Guest.LeaveRoom();
    EXPECT_TRUE(Until([&] { return !NetworkIdentity::Find(m_Soldier); }));
    EXPECT_EQ(WeaponOf(rifle), nullptr);
}

TEST_F(HostileGuestTest, OpensNoZoneFromAfar)
{
    auto& zones = *InGameManager::Instance().Object().Add<MissionZones>();
    int served[] = {0, 0};
    for (const int zone : {0, 1}) {
        auto& place = CreateObject("Zone");
        place.SetPosition({zone == 0 ? 14.0f : 60.0f, 0});
        zones.AddZone(*place.Add<ColliderTrigger>(), [&served, zone] { ++served[zone]; });
    }
    for (const int zone : {0, 0, 1, 2, -1})
        CallAsGuest(zones.ViewId(), "ReportZone", {zone});
    Settle();
    EXPECT_EQ(served[0], 1);
    EXPECT_EQ(served[1], 0);
}

TEST_F(HostileGuestTest, LuresNobodyOutOfTheLevel)
{
    CallAsGuest(m_Soldier, "TeleportInternal", {Vec2{100'000, 20}});
    Settle();
    EXPECT_LT(GetForemostPlayerPosition().x, 10'000);    // enemies appear there
}

TEST_F(HostileGuestTest, ReachesNoHigherLevelThanTheLast)
{
    m_Guest.SetPlayerProperties({{"PerkLevel", uint8_t{255}}});
    Settle();
    EXPECT_EQ(PlayerPerk::Of(m_Guest.LocalPlayer().Number).level, GameSettings::MaxPerkLevel);
}

TEST_F(HostileGuestTest, IsGoneWithoutHisSoldier)
{
    m_Guest.SendToOthers(PeerMessage::Destroyed, {m_Soldier});
    Settle();
    EXPECT_EQ(InGameManager::Instance().GetAlivePlayers().size(), 1u);
    EXPECT_EQ(InGameUnitManager::Instance().SpawnedAllies().size(), 1u);    // the opponents that enemies look for
}

TEST_F(HostileGuestTest, HitsOnlyWhatHisWeaponMeetsAndNoFasterThanItFires)
{
    auto& host = PlayerController::Instance()->Health();
    auto& ally = InGameUnitManager::Instance().SpawnAlly("Ally", {18, 0}).Health();
    auto& far = SpawnEnemy(180).Health();
    auto& near = SpawnEnemy(15).Health();
    near.Initialize(near.CharacterController(), 1e9f);
    const int rifle = CreateAsGuest(RifleName());
    CallAsGuest(rifle, "SyncOwner", {m_Soldier, true});
    const float whole = host.Value(), alliesWhole = ally.Value();
    for (const auto* target : {&host, &ally, &far})
        CallAsGuest(rifle, "ProcessDamage", {ToValue(ValueList{false, 1, target->ViewId(), 1000.0f})});
    Settle();
    EXPECT_EQ(host.Value(), whole);
    EXPECT_EQ(ally.Value(), alliesWhole);
    EXPECT_EQ(far.Value(), far.MaxValue());

    int hits = 0;
    near.OnHit().Add([&](Health&, const Weapon::DamageInfo&) { ++hits; });
    Advance(2);
    for (int i = 0; i < 1000; ++i)
        CallAsGuest(rifle, "ProcessDamage", {ToValue(ValueList{false, 1, near.ViewId(), 10.0f})});
    Settle();
    EXPECT_GE(hits, 20);    // after a delay in the network, this many may arrive at once
    EXPECT_LE(hits, 150);
}

TEST_F(HostileGuestTest, BlowsUpOnlyTheRoundsThatHeHas)
{
    const auto explosions = [] {
        return std::ranges::count_if(Scenes::FindAll<Animator>(),
                                     [](const auto& motion) { return motion->Object().Name() == "Explosion"; });
    };
    const auto shoot = [this](int weapon, int times, float x) {
        for (int i = 0; i < times; ++i)
            CallAsGuest(weapon, "CreateExplosiveAmmoExplosion", {Vec2{x, 1}});
        Settle();
    };
    const int gun = CreateAsGuest(Weapon::WeaponTable::Instance().Named("Weapon_M1919").m_WeaponName);
    CallAsGuest(gun, "SyncOwner", {m_Soldier, true});
    shoot(gun, 10, 15);
    EXPECT_EQ(explosions(), 0);
    CallAsGuest(gun, "SyncAttachmentsInternal",
                {std::vector<uint8_t>{static_cast<uint8_t>(Weapon::WeaponAttachmentType::AmmoRifleExplosive)}});
    shoot(gun, 10, 300);
    EXPECT_EQ(explosions(), 0);
    shoot(gun, 1000, 15);
    EXPECT_GT(explosions(), 10);
    EXPECT_LE(explosions(), 20);
}

TEST_F(HostileGuestTest, WearsNoNameWiderThanItsSign)
{
    m_Guest.SetNickname(std::string(64, 'W'));
    const int number = m_Guest.LocalPlayer().Number;
    const auto player = [&]() -> const RoomPlayer& { return *RoomClient::Main().FindPlayer(number); };
    ASSERT_TRUE(Until([&] { return player().Nickname.size() == 64; }));
    const auto sign = ::Create<PlayerIndicator>("PlayerIndicator", {{}, {}, InGameUIManager::Instance().m_PlayerIndicatorContainer.Get()});
    sign->SetPlayer(player());
    Frames(2);
    EXPECT_TRUE(sign->m_PlayerName->Text().starts_with("WWWW"));
    EXPECT_TRUE(sign->m_PlayerName->Fits());
}

TEST_F(HostileGuestTest, ThrowsOnlyEnemiesOffBalance)
{
    auto& enemy = *SpawnEnemy(15).As<HumanoidCharacterController>();
    auto& ally = *InGameUnitManager::Instance().SpawnAlly("Ally", {18, 0}).Get<HumanoidCharacterController>();
    const std::vector<int> both{enemy.ViewId(), ally.ViewId()};
    CallAsGuest(m_Soldier, "ProcessStunShieldAbility", {both, std::vector<float>{5, 5}});
    for (const int unit : both)
        CallAsGuest(unit, "Stumble", {});
    Settle();
    EXPECT_TRUE(enemy.Stunned() && enemy.Stumbled());
    EXPECT_FALSE(ally.Stunned());
    EXPECT_FALSE(ally.Stumbled());
}

TEST_F(HostileGuestTest, LetsHisShieldRest)
{
    auto& enemy = *SpawnEnemy(15).As<HumanoidCharacterController>();
    const auto flashes = [] {
        return std::ranges::count_if(World::Get().Roots(),
                                     [](const auto& thing) { return thing->IsActive() && thing->Name() == "FlashbangExplosion"; });
    };
    for (const float seconds : {0.1f, 5.0f}) {
        CallAsGuest(m_Soldier, "ProcessStunShieldAbility", {std::vector<int>{enemy.ViewId()}, std::vector<float>{seconds}});
        CallAsGuest(m_Soldier, "CreateFlashBurstVFX", {Vec2{12, 1}});
    }
    Settle();
    EXPECT_EQ(flashes(), 1);
    Advance(1);
    EXPECT_FALSE(enemy.Stunned());
}

TEST_F(HostileGuestTest, LetsNoFriendLookAsIfHeBurnt)
{
    const auto flames = [](const BaseCharacterController& figure) { return figure.Object().FindBelow("FlameHit") != nullptr; };
    const auto& host = *PlayerController::Instance();
    const auto& enemy = SpawnEnemy(15);
    for (const auto* figure : {static_cast<const BaseCharacterController*>(&host), &enemy})
        CallAsGuest(figure->ViewId(), "PlayBurningVFX", {});
    Settle();
    EXPECT_TRUE(flames(enemy));
    EXPECT_FALSE(flames(host));
}
