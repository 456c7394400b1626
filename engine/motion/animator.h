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

/// Plays the states of a table: the clip of each state moves the component's object and its children. States are
/// addressed by name; calls with an unknown name do nothing. Each activation starts in the table's start states.
class Animator : public Component {
public:
    /// Uses the table in the file `motion/TABLE.states`.
    explicit Animator(std::string_view table);
    explicit Animator(std::shared_ptr<const MotionStateTable> table);

    /// Starts a state, also if it is already playing. The current pose fades to the state's clip within `seconds`. Without a
    /// layer, plays the first state of this name in the table.
    void CrossFade(std::string_view state, float seconds, int layer = -1);
    /// Seconds, less than a frame. While the game is paused, the old pose still stays; `Play` replaces it even then.
    static constexpr float WithinOneFrame = 0.01f;
    void Play(std::string_view state, int layer = -1) { CrossFade(state, 0, layer); }
    bool IsIn(std::string_view state) const;

    void SetBool(std::string_view parameter, bool value) { SetFloat(parameter, value); }
    void SetFloat(std::string_view parameter, float value);
    /// The trigger stays set until a transition uses it.
    void SetTrigger(std::string_view parameter) { SetFloat(parameter, 1); }
    /// Returns the value of a parameter, or `fallback` if it isn't set or the table has no such parameter.
    float Parameter(std::string_view name, float fallback = 0) const;

    /// Sets how much a layer replaces the pose of the layers below it, from 0 (not at all) to 1 (completely). Does nothing
    /// while the object is inactive; each activation starts with 1.
    void SetLayerWeight(int layer, float weight);
    /// Sets the factor for the speed of all clips; 1 is their normal speed.
    void SetSpeed(float factor) { m_Speed = factor; }
    /// Sets how fast the figure moves over the ground, in units per second; negative if it moves backwards. Walking and
    /// running clips then play at the speed at which the feet don't slide.
    void SetGroundSpeed(float speed) { m_GroundSpeed = speed; }
    /// With true, the clips play in real time: they go on while the game is paused, and slow motion doesn't slow them down.
    void SetRealTime(bool realTime) { m_IsRealTime = realTime; }
    /// Clears all parameters and starts again in the start states.
    void Rebind();

    /// Returns the length of a state's clip in seconds, or 0 for an unknown state.
    float ClipLength(std::string_view state) const;
    /// Raised when a playing clip reaches its event of this name.
    Event<>& OnEvent(std::string_view name);

    /// For the frame loop: advances all active animators, then raises the events that their clips have reached.
    static void AdvanceAll();

private:
    /// The value of a channel: one to four numbers, as its property needs.
    struct Sample {
        float Values[4];
        bool IsSet = false;    // false: no clip moves the channel
    };
    /// The object that a channel moves, and its rest pose: as it was before any clip moved it.
    struct Channel {
        Ref<SceneObject> Target;
        Ref<Tintable> Tint;    // null if the target has none
        Ref<Movable> Mover;    // null if the target has none
        Vec2 RestPosition, RestScale;
        Turn RestRotation;
        bool IsActiveAtRest = true;
        bool IsBound = false;    // whether the other fields are set
    };
    struct Layer {
        int State = -1;            // index in the table; -1: none
        float Time = 0;            // in the clip, seconds
        float FadeElapsed = 0;     // seconds since the state was entered
        float FadeDuration = 0;    // seconds
        float Weight = 1;
        bool IsStill = false;                  // the pose stays as it is until another state is entered or a parameter changes
        bool NeedsTransitionCheck = true;      // the state or a parameter has changed since the last check
        std::vector<Sample> PoseBeforeFade;    // the pose when the state was entered: the fade begins with it
        std::vector<Sample> Pose;              // of this layer and all below it, by channel
    };

    void OnEnable() override;
    void OnDisable() override;

    void EnterStartStates();
    void EnterState(Layer& layer, int state, float fadeSeconds);
    void Advance(float deltaTime);
    void AdvanceLayer(Layer& layer, float deltaTime);
    bool HasReachedLastPose(const Layer& layer) const;
    void AdvanceClip(Layer& layer, float deltaTime);
    float SpeedOf(const MotionState& state) const;
    void CollectEvents(const MotionClip& clip, float after, float upTo);
    bool TryTransition(Layer& layer);
    void UpdatePose(Layer& layer, const std::vector<Sample>* poseBelow);
    void FadeOutLastClip(Layer& layer, float fadeProgress) const;
    void MixIntoPose(Layer& layer, size_t channel, const float* newValues, float fadeProgress) const;
    void ApplyPose();
    void ReturnToRest(size_t channel);
    void BindChildren();
    void Bind(size_t channel);
    void ApplySample(size_t channel, const Sample& sample);

    std::shared_ptr<const MotionStateTable> m_Table;
    std::vector<Layer> m_Layers;    // empty while the object is inactive
    std::vector<Channel> m_Channels;
    std::vector<Sample> m_AppliedSamples;              // by channel: what its target shows now; if `IsSet` is false, its rest pose
    std::vector<std::optional<float>> m_Parameters;    // by index in the table; empty until set
    std::map<std::string, Event<>, std::less<>> m_Events;
    std::vector<std::string> m_ReachedEvents;    // names of events that clips have reached, but that aren't raised yet
    float m_Speed = 1;
    float m_GroundSpeed = 0;
    bool m_IsRealTime = false;
    bool m_NeedsNewPose = true;    // the pose must be computed again, even if all layers are still
};
