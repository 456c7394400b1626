#include "engine/motion/animator.h"

#include "engine/core/time.h"

#include <algorithm>

namespace {
constexpr float MinGroundSpeed = 0.2f;    // units per second; slower figures count as standing: their clips ignore `GaitSpeed`
constexpr float BeforeStart = -1;         // seconds; earlier than any event, so that `CollectEvents` also finds events at 0 seconds

std::vector<Animator*> g_Active;

/// Sets the values that leave a target in its rest pose: 1 for factors, 0 for what is added. `Show` has no such value: 0 hides the target.
void SetNeutral(MotionProperty property, float* values)
{
    const bool isMultiplied = property == MotionProperty::Scale || property == MotionProperty::Tint;
    std::fill_n(values, 4, isMultiplied ? 1.0f : 0.0f);
}
}

Animator::Animator(std::string_view table) : Animator(MotionStateTable::Named(table)) {}

Animator::Animator(std::shared_ptr<const MotionStateTable> table) : m_Table(std::move(table)), m_Parameters(m_Table->ParameterCount()) {}

void Animator::OnEnable()
{
    g_Active.push_back(this);
    if (m_Layers.empty())
        EnterStartStates();
}

void Animator::OnDisable()
{
    std::erase(g_Active, this);
    m_Layers.clear();
}

/// Resets all layers. Each of them begins in its start state, if it has one.
void Animator::EnterStartStates()
{
    const auto& startStates = m_Table->StartStates();    // by layer
    int layerCount = static_cast<int>(startStates.size());
    // `startStates` ends at the last layer that has a start state. Other states may be on higher layers.
    for (int state = 0; state < m_Table->StateCount(); ++state)
        layerCount = std::max(layerCount, m_Table->State(state).Layer + 1);
    m_Layers.assign(static_cast<size_t>(layerCount), {});
    m_Channels.resize(m_Table->Channels().size());
    m_AppliedSamples.resize(m_Channels.size());
    BindChildren();    // remembers the rest poses of the children before a clip moves them
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        m_Layers[i].PoseBeforeFade.resize(m_Channels.size());
        m_Layers[i].Pose.resize(m_Channels.size());
        if (i < startStates.size())
            m_Layers[i].State = startStates[i];
    }
    m_NeedsNewPose = true;
}

void Animator::Rebind()
{
    std::ranges::fill(m_Parameters, std::nullopt);
    if (!m_Layers.empty())
        EnterStartStates();
}

/// Starts a state and fades from the current pose to its clip. With layer -1, finds the first state of this name. Does nothing if there is
/// no such state, or if the object is inactive.
void Animator::CrossFade(std::string_view name, float seconds, int layer)
{
    const int state = m_Table->Find(name, layer);
    if (state < 0)
        return;
    if (m_Layers.empty()) {          // `OnEnable` creates the layers, and `OnDisable` removes them
        if (!Object().IsActive())    // the next activation begins with the start states anyway
            return;
        EnterStartStates();    // the object is active already, but `OnEnable` hasn't been called yet
    }
    EnterState(m_Layers[static_cast<size_t>(m_Table->State(state).Layer)], state, seconds);
}

/// Starts the clip of a state from its beginning. The layer's pose fades to it in `fadeSeconds`.
void Animator::EnterState(Layer& layer, int state, float fadeSeconds)
{
    layer.PoseBeforeFade = layer.Pose;    // the fade begins with the present pose
    layer.State = state;
    layer.Time = 0;
    layer.FadeElapsed = 0;
    layer.FadeDuration = fadeSeconds;
    layer.IsStill = false;
    layer.NeedsTransitionCheck = true;
    CollectEvents(*m_Table->State(state).Clip, BeforeStart, 0);    // the clip's events at 0 seconds
}

bool Animator::IsIn(std::string_view name) const
{
    return std::any_of(m_Layers.begin(), m_Layers.end(),
                       [&](const Layer& layer) { return layer.State >= 0 && m_Table->State(layer.State).Name == name; });
}

/// Sets a parameter of the state table. Does nothing if no state or transition uses it.
void Animator::SetFloat(std::string_view name, float value)
{
    const int index = m_Table->FindParameter(name);
    if (index < 0)
        return;
    auto& parameter = m_Parameters[static_cast<size_t>(index)];
    if (parameter == value)
        return;
    parameter = value;
    // The new value may cause a transition or change the speed of a clip. The next `Advance` finds out.
    for (auto& layer : m_Layers) {
        layer.IsStill = false;
        layer.NeedsTransitionCheck = true;
    }
}

float Animator::Parameter(std::string_view name, float fallback) const
{
    const int index = m_Table->FindParameter(name);
    return index < 0 ? fallback : m_Parameters[static_cast<size_t>(index)].value_or(fallback);
}

void Animator::SetLayerWeight(int layer, float weight)
{
    if (layer < 0 || layer >= static_cast<int>(m_Layers.size()))
        return;
    m_Layers[static_cast<size_t>(layer)].Weight = weight;
    m_NeedsNewPose = true;
}

float Animator::ClipLength(std::string_view name) const
{
    const int state = m_Table->Find(name);
    return state < 0 ? 0 : m_Table->State(state).Clip->Length;
}

Event<>& Animator::OnEvent(std::string_view name)
{
    const auto known = m_Events.find(name);
    return known != m_Events.end() ? known->second : m_Events[std::string(name)];
}

/// Advances all active animators, then raises the events that their clips have reached.
void Animator::AdvanceAll()
{
    // A copy, because clips and listeners may activate or deactivate animators, which changes `g_Active`. The pointers stay valid, because
    // animators are only deleted at the end of a frame.
    const auto animators = g_Active;
    for (Animator* animator : animators) {
        if (animator->IsActive())
            animator->Advance(animator->m_IsRealTime ? Time::RealDelta() : Time::Delta());
    }
    // Events are raised when all animators have advanced, so that the listeners find all figures in their new poses. A listener may start
    // another clip, which adds events to `m_ReachedEvents`. So that list is emptied before the first event is raised.
    for (Animator* animator : animators) {
        const auto events = std::move(animator->m_ReachedEvents);
        animator->m_ReachedEvents.clear();
        for (const auto& event : events)
            animator->OnEvent(event).Raise();
    }
}

/// Advances the clips of all layers. If this can change the pose, computes it and moves the animated objects.
void Animator::Advance(float deltaTime)
{
    bool needsNewPose = m_NeedsNewPose;
    for (auto& layer : m_Layers) {
        const bool hasState = layer.State >= 0;
        if (!hasState || layer.IsStill)
            continue;
        AdvanceLayer(layer, deltaTime);
        needsNewPose = true;
    }
    if (!needsNewPose)
        return;
    // Each layer starts from a copy of the pose below it and changes that. So the pose of the last layer contains all others.
    static const std::vector<Sample> NoPose;    // below the lowest layer
    for (size_t i = 0; i < m_Layers.size(); ++i)
        UpdatePose(m_Layers[i], i == 0 ? NoPose : m_Layers[i - 1].Pose);
    ApplyPose();
    m_NeedsNewPose = false;
}

/// Takes a transition to another state if one is due; otherwise plays the present clip on. Marks the layer as still when its pose can't
/// change any more: then it needn't be advanced.
void Animator::AdvanceLayer(Layer& layer, float deltaTime)
{
    const bool hasChangedState = TryTransition(layer);
    if (!hasChangedState)
        AdvanceClip(layer, deltaTime);
    layer.FadeElapsed += deltaTime;
    const auto& state = m_Table->State(layer.State);    // may be a new one by now
    const auto& clip = *state.Clip;
    const bool staysAtEnd = !clip.Loops && state.Next.empty();
    const bool isAtEnd = layer.Time >= clip.Length || clip.Tracks.empty();    // without tracks, nothing moves
    const bool hasFaded = layer.FadeElapsed >= layer.FadeDuration;
    layer.IsStill = staysAtEnd && isAtEnd && hasFaded;
}

/// Moves on in the clip of the layer's state. At the end of the clip, it starts again, enters the next state, or stays.
void Animator::AdvanceClip(Layer& layer, float deltaTime)
{
    const auto& state = m_Table->State(layer.State);
    const auto& clip = *state.Clip;
    const float speed = m_Speed * SpeedOf(state);
    const float before = layer.Time;
    layer.Time += deltaTime * speed;
    CollectEvents(clip, before, layer.Time);    // none if the clip plays backwards
    if (clip.Loops) {
        if (layer.Time >= clip.Length || layer.Time < 0) {                       // below 0 if the clip plays backwards
            layer.Time -= std::floor(layer.Time / clip.Length) * clip.Length;    // the remainder, from 0 to the clip's length
            if (speed > 0)
                CollectEvents(clip, BeforeStart, layer.Time);    // those at the beginning of the next round
        }
    } else if (layer.Time >= clip.Length && !state.Next.empty()) {
        const int next = m_Table->Find(state.Next, state.Layer);
        if (next >= 0)
            EnterState(layer, next, state.NextFade);
    } else {
        layer.Time = std::clamp(layer.Time, 0.0f, clip.Length);
    }
}

/// Returns the factor for the speed of the state's clip: 1 is the speed in its file, and a negative factor plays it backwards.
float Animator::SpeedOf(const MotionState& state) const
{
    if (state.GaitSpeed > 0 && std::abs(m_GroundSpeed) > MinGroundSpeed)
        return m_GroundSpeed / state.GaitSpeed;
    return state.SpeedParameter < 0 ? 1 : m_Parameters[static_cast<size_t>(state.SpeedParameter)].value_or(1);
}

void Animator::CollectEvents(const MotionClip& clip, float after, float upTo)
{
    for (const auto& event : clip.Events) {
        if (event.Time > after && event.Time <= upTo)
            m_ReachedEvents.push_back(event.Name);
    }
}

/// Takes the first transition out of the layer's state whose parameter has the required value. Returns whether there was one.
bool Animator::TryTransition(Layer& layer)
{
    if (!layer.NeedsTransitionCheck)    // neither the state nor a parameter has changed since the last check
        return false;
    layer.NeedsTransitionCheck = false;
    for (const auto& [transition, target] : m_Table->ExitsOf(layer.State)) {
        auto& parameter = m_Parameters[static_cast<size_t>(transition.Parameter)];
        const bool isOn = parameter.value_or(0) != 0;
        if (isOn != transition.WhenOn)
            continue;
        if (transition.IsTrigger)
            parameter.reset();    // a trigger causes only one transition
        EnterState(layer, target, transition.FadeSeconds);
        return true;
    }
    return false;
}

/// Computes the pose of a layer: that of the layers below, changed by the clip of its state. `poseBelow` is empty for the lowest layer.
void Animator::UpdatePose(Layer& layer, const std::vector<Sample>& poseBelow)
{
    if (poseBelow.empty())
        std::ranges::fill(layer.Pose, Sample{});    // no channel has a value
    else
        std::ranges::copy(poseBelow, layer.Pose.begin());
    if (layer.State < 0)
        return;
    const float fadeProgress = layer.FadeElapsed >= layer.FadeDuration ? 1 : layer.FadeElapsed / layer.FadeDuration;
    const auto& tracks = m_Table->State(layer.State).Clip->Tracks;
    const auto& channels = m_Table->ChannelsOf(layer.State);    // for each track, the index of the channel that it moves
    if (fadeProgress < 1) {
        // Channels that have a value at the start of the fade, but aren't moved by this state's clip, fade to the pose of the layers below.
        // `MixIntoPose` does this if it gets no clip values.
        constexpr const float* noClipValues = nullptr;
        for (size_t i = 0; i < layer.Pose.size(); ++i) {
            if (!layer.PoseBeforeFade[i].IsSet)
                continue;
            const bool isInClip = std::ranges::find(channels, static_cast<int>(i)) != channels.end();
            if (!isInClip)
                MixIntoPose(layer, i, noClipValues, fadeProgress);
        }
    }
    for (size_t i = 0; i < tracks.size(); ++i) {
        float values[4] = {};
        tracks[i].Sample(layer.Time, values);
        MixIntoPose(layer, static_cast<size_t>(channels[i]), values, fadeProgress);
    }
}

/// Changes one channel of the layer's pose, which has been copied from the layer below: fades from the channel's value at the start of the
/// fade to `clipValues`, then mixes the result into the copied value by the layer's weight. If the state's clip doesn't move the channel,
/// `clipValues` is null, and the fade ends at the copied value.
void Animator::MixIntoPose(Layer& layer, size_t channel, const float* clipValues, float fadeProgress) const
{
    auto& sample = layer.Pose[channel];
    const auto& start = layer.PoseBeforeFade[channel];
    const bool isFadeOver = fadeProgress >= 1 || !start.IsSet;    // without a start value, there is nothing to fade from
    if (clipValues && layer.Weight >= 1 && isFadeOver) {
        std::copy_n(clipValues, 4, sample.Values);
        sample.IsSet = true;
        return;
    }
    if (!sample.IsSet)    // no layer below moves the channel
        SetNeutral(m_Table->Channels()[channel].Property, sample.Values);
    for (int i = 0; i < 4; ++i) {
        const float end = clipValues ? clipValues[i] : sample.Values[i];    // `sample` still has the value of the layer below
        const float faded = start.IsSet ? Lerp(start.Values[i], end, fadeProgress) : end;
        sample.Values[i] = Lerp(sample.Values[i], faded, layer.Weight);
    }
    sample.IsSet = true;
}

/// Moves the animated objects to the pose of the uppermost layer, which contains those of all layers. What no clip moves any more returns
/// to its rest pose.
void Animator::ApplyPose()
{
    // `ApplySample` may deactivate the animator's own object, which empties `m_Layers`.
    for (size_t i = 0; !m_Layers.empty() && i < m_Layers.back().Pose.size(); ++i) {
        const auto& pose = m_Layers.back().Pose;
        if (pose[i].IsSet) {
            ApplySample(i, pose[i]);
        } else if (m_AppliedSamples[i].IsSet) {
            const auto property = m_Table->Channels()[i].Property;
            Sample rest;
            SetNeutral(property, rest.Values);    // samples are relative to the rest pose, except those of `Show`
            if (property == MotionProperty::Show)
                rest.Values[0] = m_Channels[i].WasActive;
            ApplySample(i, rest);
            m_AppliedSamples[i].IsSet = false;    // at rest: nothing to do in the next frames
        }
    }
}

/// Binds the channels of all children that exist already. `Bind` stores the present pose of a child as its rest pose, so this must
/// happen before `ArmIK` moves the children. The animator's own object, whose `Target` is empty, is bound when a clip first moves it.
void Animator::BindChildren()
{
    for (size_t i = 0; i < m_Channels.size(); ++i) {
        const auto& target = m_Table->Channels()[i].Target;
        if (!m_Channels[i].IsBound && !target.empty() && Object().Find(target))
            Bind(i);
    }
}

/// Finds the target of a channel and remembers its current pose as its rest pose. For the animator's own object, and for
/// children that are added later, this happens when a clip first moves them.
void Animator::Bind(size_t index)
{
    auto& channel = m_Channels[index];
    channel.IsBound = true;
    channel.Target = Object().Find(m_Table->Channels()[index].Target);
    if (!channel.Target)
        return;
    channel.Tint = channel.Target->Get<Tintable>();
    channel.Mover = channel.Target->Get<Movable>();
    channel.RestPosition = channel.Target->LocalPosition();
    channel.RestRotation = channel.Target->LocalRotation();
    channel.RestScale = channel.Target->LocalScale();
    channel.WasActive = channel.Target->IsSelfActive();
}

/// Sets the property that a channel animates, such as the rotation or the tint of its target, unless it has this value already.
/// Positions, rotations and scales are relative to the target's rest pose.
void Animator::ApplySample(size_t index, const Sample& sample)
{
    auto& applied = m_AppliedSamples[index];
    if (applied.IsSet && std::equal(sample.Values, sample.Values + 4, applied.Values))
        return;
    applied = sample;
    applied.IsSet = true;
    auto& channel = m_Channels[index];
    if (!channel.IsBound)
        Bind(index);
    if (!channel.Target)
        return;
    auto& target = *channel.Target;
    const float* values = sample.Values;
    switch (m_Table->Channels()[index].Property) {
    case MotionProperty::Turn: target.SetLocalRotation(channel.RestRotation * Turn{values[0]}); break;
    case MotionProperty::Move:
        if (channel.Mover)
            channel.Mover->SetMotionOffset({values[0], values[1]});    // other code sets the position; this is added to it
        else
            target.SetLocalPosition(channel.RestPosition + Vec2{values[0], values[1]});
        break;
    case MotionProperty::Scale: target.SetLocalScale(channel.RestScale * Vec2{values[0], values[1]}); break;
    case MotionProperty::Show: target.SetActive(values[0] > 0.5f); break;    // 1: shown, 0: hidden
    case MotionProperty::Tint:
        if (channel.Tint)
            channel.Tint->SetMotionTint({values[0], values[1], values[2], values[3]});
        break;
    }
}
