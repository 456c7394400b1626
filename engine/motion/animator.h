#pragma once

#include "engine/core/event.h"
#include "engine/motion/state_table.h"
#include "engine/scene/clip_targets.h"
#include "engine/scene/component.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Moves the children of its object through the states of a table. States are addressed by name; an unknown name
/// changes nothing. Each activation begins in the start states.
class Animator : public Component {
public:
    /// The table is `motion/TABLE.states`.
    explicit Animator(std::string_view table);
    explicit Animator(std::shared_ptr<const MotionStateTable> table);

    /// Goes over to a state in this time; the state that plays already starts anew. Without a layer, on the one that
    /// has the state.
    void CrossFade(std::string_view state, float seconds, int layer = -1);
    void Play(std::string_view state, int layer = -1) { CrossFade(state, 0, layer); }
    bool IsIn(std::string_view state) const;

    void SetBool(std::string_view parameter, bool value) { SetFloat(parameter, value); }
    void SetFloat(std::string_view parameter, float value);
    /// Holds until a change uses it up.
    void SetTrigger(std::string_view parameter) { SetFloat(parameter, 1); }
    float Parameter(std::string_view name, float otherwise = 0) const;

    /// How much a layer covers those below it, 0 to 1.
    void SetLayerWeight(int layer, float weight);
    void SetSpeed(float speed) { m_Speed = speed; }
    /// How fast the figure really moves, units a second, below 0 backwards: its gaits keep step, so no foot slides.
    void SetGroundSpeed(float speed) { m_GroundSpeed = speed; }
    /// Goes on while the game is paused.
    void SetRealTime(bool realTime) { m_IsRealTime = realTime; }
    /// Parameters and pose as at the beginning.
    void Rebind();

    /// Seconds of the clip that a state plays; 0 if there is none.
    float ClipLength(std::string_view state) const;
    /// Raised when a clip passes its event of this name.
    Event<>& OnEvent(std::string_view name);

    /// For the frame loop: moves all active animators, then tells their events.
    static void AdvanceAll();

private:
    struct Sample {
        float Values[4];
        bool IsSet = false;
    };
    struct Channel {
        Ref<SceneObject> Target;
        Ref<Tintable> Tint;
        Ref<Movable> Mover;
        Vec2 RestPosition, RestScale;
        Turn RestRotation;
        bool WasShown = true;
        bool IsBound = false;
    };
    struct Layer {
        int State = -1;
        float Time = 0;    // in the clip, seconds
        float Fade = 0;    // seconds since the change
        float FadeLength = 0;
        float Weight = 1;
        bool IsStill = false;        // its pose can't change until something is asked for
        bool MayLeave = true;        // its state or a parameter has changed since its exits were tried
        std::vector<Sample> From;    // the pose at the change
        std::vector<Sample> Pose;
    };

    void OnEnable() override;
    void OnDisable() override;

    void Begin();
    void Change(Layer& layer, int state, float seconds);
    void Advance(float deltaTime);
    void AdvanceLayer(Layer& layer, float deltaTime);
    float SpeedOf(const MotionState& state) const;
    void PassEvents(const MotionClip& clip, float from, float to);
    bool FollowTransition(Layer& layer);
    void Pose(Layer& layer, const std::vector<Sample>& below);
    void Write();
    void BindChildren();
    void Bind(size_t channel);
    void WriteChannel(size_t channel, const Sample& sample);

    std::shared_ptr<const MotionStateTable> m_Table;
    std::vector<Layer> m_Layers;
    std::vector<Channel> m_Channels;
    std::vector<Sample> m_Written;                     // what moves each channel away from its rest
    std::vector<std::optional<float>> m_Parameters;    // by their numbers in the table; none until they are set
    std::map<std::string, Event<>, std::less<>> m_Events;
    std::vector<std::string> m_Passed;    // events of this frame
    float m_Speed = 1;
    float m_GroundSpeed = 0;
    bool m_IsRealTime = false;
    bool m_IsStale = true;
};
