// The engine's trial: figures, physics, sound, particles and every control, in a scene that nobody has to win.

#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/style.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/screen_layer.h"
#include "engine/physics/physics.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/dependency_controller.h"
#include "game/kinds/items.h"

using namespace Korvane;

namespace {
constexpr float Width = 28, Middle = Width / 2;     // units
constexpr float Near = 4.5f, Far = 8;               // from the barrels
constexpr float HitImpulse = 9;
constexpr float LeastUpright = 0.7f;    // of a barrel that still stands
constexpr Equipment Weapons[] = {Equipment::Weapon_MK18, Equipment::Weapon_Glock17, Equipment::Weapon_M870, Equipment::Weapon_AK47};

/// A barrel to shoot at. It gets up again when it has lain long enough.
class Target : public Component {
public:
    bool Stands() const { return Object().ToWorld().d > LeastUpright; }

private:
    void OnCreate() override { m_Place = Object().Position(); }
    void OnFrame() override
    {
        constexpr float LyingSeconds = 3;
        m_Lying = Stands() ? 0 : m_Lying + Time::Delta();
        if (m_Lying < LyingSeconds)
            return;
        Object().SetPosition(m_Place);
        Object().SetRotation({});
        Get<Body>()->SetVelocity({});
        Get<Body>()->SetAngularVelocity(0);
    }

    Vec2 m_Place;
    float m_Lying = 0;    // seconds
};

bool AnyStands()
{
    const auto targets = Scenes::FindAll<Target>();
    return std::any_of(targets.begin(), targets.end(), [](const auto& target) { return target->Stands(); });
}

/// What the panel sets and shows.
struct Panel {
    Ref<Slider> Pace;
    Ref<Slider> Standing;
    Ref<Toggle> SlowMotion;
    Ref<DropDown> Weapon;
    Ref<InputField> Name;
    Ref<Button> Fire;
    Ref<Joystick> Look;
    Ref<SceneObject> Hits;    // a list of rows
};

/// Walks to and fro before the barrels, and shoots at them from both ends of his way.
class Marksman : public Component {
public:
    /// `side` of the barrels: -1 is the left.
    Marksman(float side, Panel panel) : m_Panel(std::move(panel)), m_Side(side) {}

private:
    void OnStart() override
    {
        if (NetworkComponent::IsMaster())
            Start(CoPractise());
    }

    Routine CoPractise()
    {
        co_await DependencyController::WaitUntilLoaded<InGameManager, InGameUnitManager>();
        const bool isLeft = m_Side < 0;
        auto& unit = InGameUnitManager::Instance().SpawnUnit("Ally", {Middle + m_Side * Far, 0});
        unit.m_Active = false;    // he does what this routine says
        m_Soldier = unit.Get<HumanoidCharacterController>();
        m_Soldier->CosmeticController()->SetGears(isLeft ? Equipment::Hat_MilitaryHelmet : Equipment::Hat_Cap,
                                                  Equipment::Back_TacticalBackpack, Equipment::None);
        if (!isLeft)
            unit.HitVFX().SetOriginalSpriteColor(Color::Hex(0x2bc4ff));
        auto& label = unit.Object().AddChild("Name");
        label.SetLocalPosition({0, 2.6f});
        m_Label = label.Add<WorldLabel>(isLeft ? "Mira" : "Ivo", 0.24f);
        if (isLeft)
            m_Panel.Name->OnChanged().Add(this, [this](const std::string& name) { m_Label->SetText(name); });
        m_Panel.Fire->OnClick().Add(this, [this] { m_Soldier->FireCurrentWeapon(); });
        m_Panel.Weapon->OnChanged().Add(this, [this](int) { TakeWeapon(); });
        TakeWeapon();
        while (true) {
            for (const float distance : {Near, Far}) {
                co_await CoWalkTo(Middle + m_Side * distance);
                co_await CoShoot();
            }
        }
    }

    void TakeWeapon()
    {
        if (const Ref old = m_Soldier->CurrentWeapon()) {
            m_Soldier->DropCurrentWeapon();
            old->DestroyImmediate();
        }
        auto& weapon = m_Soldier->GenerateWeapon(Weapons[static_cast<size_t>(m_Panel.Weapon->Index())]);
        weapon.OnEachFire().Add(this, [this](Weapon::WeaponBase& fired) { Hit(fired); });
    }

    /// Pushes what the shot meets.
    void Hit(const Weapon::WeaponBase& weapon)
    {
        const Vec2 muzzle = weapon.ShootPoint().Position();
        const auto hit = Physics::Ray(muzzle, {-m_Side, -0.03f}, Width, Layers::Mask("Debris"));
        const auto target = hit ? hit->Object->Get<Target>() : nullptr;
        if (!target)
            return;
        target->Get<Body>()->AddImpulse({-m_Side * HitImpulse, 0});
        target->Get<Body>()->AddTorqueImpulse(m_Side * HitImpulse * 0.25f);
        AudioManager::PlayMetalImpactSound();
        Style::AddText(*m_Panel.Hits, "Hit", m_Label->Text() + " hits " + target->Object().Name(), Style::SmallSize, Style::Muted);
    }

    Routine CoWalkTo(float x)
    {
        auto& animation = m_Soldier->HumanoidAnimationController();
        const float way = x > m_Soldier->Object().Position().x ? 1 : -1;
        m_Soldier->Face(way < 0);
        animation.SetMoveSpeed(1);
        animation.SetWalking(true);
        while ((x - m_Soldier->Object().Position().x) * way > 0) {
            m_Soldier->CharacterController().Move(way * (0.1f + 0.2f * m_Panel.Pace->Value()), false);
            co_await NextFrame();
        }
        m_Soldier->CharacterController().Move(0, false);
        animation.SetWalking(false);
        m_Soldier->Face(m_Side > 0);
    }

    Routine CoShoot()
    {
        constexpr float AimSeconds = 0.7f, LongestVolley = 4;
        co_await Seconds(AimSeconds);
        for (const double end = Time::Now() + LongestVolley; AnyStands() && Time::Now() < end;) {
            m_Soldier->FireCurrentWeapon();
            co_await NextFrame();
        }
        co_await Seconds(AimSeconds);
    }

    Panel m_Panel;
    float m_Side;
    Ref<HumanoidCharacterController> m_Soldier;
    Ref<WorldLabel> m_Label;
};

/// Slow motion, the look around, and how many barrels stand.
class Foreman : public Component {
public:
    explicit Foreman(Panel panel) : m_Panel(std::move(panel)) {}

private:
    void OnStart() override
    {
        m_Panel.SlowMotion->OnChanged().Add(this, [](bool slow) { Time::SetScale(slow ? 0.25f : 1); });
    }
    void OnFrame() override
    {
        constexpr float LookSpeed = 8;    // units a second
        const auto targets = Scenes::FindAll<Target>();
        m_Panel.Standing->SetMax(static_cast<float>(targets.size()));
        m_Panel.Standing->SetSilently(
            static_cast<float>(std::count_if(targets.begin(), targets.end(), [](const auto& target) { return target->Stands(); })));
        auto& camera = Camera::Main()->Object();
        const float x = camera.Position().x + m_Panel.Look->Horizontal() * LookSpeed * Time::Delta();
        camera.SetPosition({std::clamp(x, 10.0f, Width - 10), camera.Position().y});
    }
    void OnDestroy() override { Time::SetScale(1); }

    Panel m_Panel;
};

Panel BuildPanel(SceneObject& screen)
{
    using namespace Style;
    Panel panel;
    auto& box = AddPanel(screen, "Workshop", {Hang::TopLeft, {24, 24}, {430, 0}});
    AddText(box, "Title", "Workshop", LabelSize);
    const auto row = [&](const char* label) -> SceneObject& {
        auto& line = AddRow(box, label, 52);
        AddText(line, "Label", label, BodySize, Muted);
        return line;
    };
    const Vec2 size{230, 48};
    panel.Pace = AddSlider(row("Pace"), "PaceSlider", size);
    panel.Pace->SetSilently(0.5f);
    panel.SlowMotion = AddToggle(row("Slow motion"), "SlowMotionToggle");
    panel.Weapon = AddDropDown(row("Weapon"), "WeaponDropDown", {{"MK18"}, {"Glock 17"}, {"M870"}, {"AK-47"}}, size);
    panel.Name = AddField(row("Name"), "NameField", "Mira", size);
    panel.Standing = AddBar(row("Standing"), "StandingBar", Good, Vec2{230, 14});
    panel.Fire = AddButton(box, "FireButton", "Fire", Look::Primary);

    auto& log = AddPanel(screen, "Hits", {Hang::TopRight, {24, 24}, {330, 240}});
    panel.Hits = AddList(log, "List", Spot());
    panel.Look = AddJoystick(screen, "LookStick", {Hang::BottomRight, {40, 32}, {160, 160}});
    return panel;
}

void AddTarget(SceneBuilder& scene, int number, float x)
{
    const Drawing crate("props/crate"), barrel("props/barrel");
    const float height = crate.Bounds().Max.y;
    auto& stand = scene.Add("Stand");
    stand.SetLocalPosition({x, 0});
    stand.SetLayer(Layers::Index("Ground"));
    stand.Add<Sprite>(crate);
    stand.Add<BoxCollider>(Vec2{crate.Bounds().Size().x, height}, Vec2{0, height / 2});

    auto& target = scene.Add("barrel " + std::to_string(number));
    target.SetLocalPosition({x, height});
    target.SetLayer(Layers::Index("Debris"));
    target.Add<Sprite>(barrel);
    target.Add<Body>()->SetMass(6);
    target.Add<BoxCollider>(barrel.Bounds().Size(), barrel.Bounds().Center());
    target.Add<Target>();
}

const SceneContent Workshop("Workshop", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "factory", Width);
    int number = 0;
    for (const float x : {-1.2f, 0.0f, 1.2f})
        AddTarget(scene, ++number, Middle + x);
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    const Panel panel = BuildPanel(screen);
    battle.Managers.Add<Foreman>(panel);
    scene.Add("Left marksman").Add<Marksman>(-1.0f, panel);
    scene.Add("Right marksman").Add<Marksman>(1.0f, panel);
});
}
