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
    m_Layers.assign(static_cast<size_t>(m_Table->LayerCount()), {});
    m_Channels.resize(m_Table->Channels().size());
    m_AppliedSamples.resize(m_Channels.size());
    BindChildren();                                      // remembers the rest poses of the children before a clip moves them
    const auto& startStates = m_Table->StartStates();    // by layer; shorter than `m_Layers` if the last layers have no start state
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
    const bool isEnabled = !m_Layers.empty();
    if (!isEnabled) {
        if (!Object().IsActive())
            return;
        EnterStartStates();    // the object has just been activated; the `OnEnable` that follows keeps these layers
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
    // A copy, because clips and listeners may activate or deactivate animators. They can't delete any: destroyed objects exist until the
    // end of the frame.
    const auto animators = g_Active;
    for (Animator* animator : animators) {
        if (animator->IsActive())
            animator->Advance(animator->m_IsRealTime ? Time::RealDelta() : Time::Delta());
    }
    // Only now, so that the listeners find all figures in their new poses.
    for (Animator* animator : animators) {
        std::vector<std::string> events;
        events.swap(animator->m_ReachedEvents);    // a listener may start another clip, which adds new events to `m_ReachedEvents`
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
    const std::vector<Sample>* poseBelow = nullptr;
    for (auto& layer : m_Layers) {
        UpdatePose(layer, poseBelow);
        poseBelow = &layer.Pose;
    }
    ApplyPose();
    m_NeedsNewPose = false;
}

void Animator::AdvanceLayer(Layer& layer, float deltaTime)
{
    const bool hasChangedState = TryTransition(layer);
    if (!hasChangedState)
        AdvanceClip(layer, deltaTime);
    layer.FadeElapsed += deltaTime;
    layer.IsStill = HasReachedLastPose(layer);
}

/// Whether the pose of the layer's clip won't change any more.
bool Animator::HasReachedLastPose(const Layer& layer) const
{
    const auto& state = m_Table->State(layer.State);
    const auto& clip = *state.Clip;
    const bool hasFaded = layer.FadeElapsed >= layer.FadeDuration;
    const bool isAtEnd = layer.Time >= clip.Length || clip.Tracks.empty();    // without tracks, nothing moves
    const bool staysAtEnd = !clip.Loops && state.Next.empty();
    return hasFaded && isAtEnd && staysAtEnd;
}

/// Plays the clip of the layer's state on. A clip that has ended starts again, stays at its end, or is followed by the next state.
void Animator::AdvanceClip(Layer& layer, float deltaTime)
{
    const auto& state = m_Table->State(layer.State);
    const auto& clip = *state.Clip;
    const float speed = m_Speed * SpeedOf(state);    // negative if the clip plays backwards
    const float previousTime = layer.Time;
    layer.Time += deltaTime * speed;
    const bool raisesEvents = speed > 0;    // not if the clip plays backwards
    if (raisesEvents)
        CollectEvents(clip, previousTime, layer.Time);
    const bool hasPassedEnd = layer.Time >= clip.Length;
    const bool hasPassedStart = layer.Time < 0;
    if (clip.Loops) {
        if (!hasPassedEnd && !hasPassedStart)
            return;
        const float rounds = std::floor(layer.Time / clip.Length);
        layer.Time -= rounds * clip.Length;
        if (raisesEvents)
            CollectEvents(clip, BeforeStart, layer.Time);    // from the start of the new round until now
    } else if (hasPassedEnd && !state.Next.empty()) {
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

/// Leaves the layer's state by its first transition whose parameter has the required value. Returns whether there was one.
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

/// Computes the pose of a layer: copies the pose of the layer below, then applies the clip that this layer plays. `poseBelow` is null for
/// the lowest layer.
void Animator::UpdatePose(Layer& layer, const std::vector<Sample>* poseBelow)
{
    if (poseBelow)
        std::ranges::copy(*poseBelow, layer.Pose.begin());
    else
        std::ranges::fill(layer.Pose, Sample{});    // no channel has a value
    if (layer.State < 0)
        return;
    const float fadeProgress = layer.FadeElapsed >= layer.FadeDuration ? 1 : layer.FadeElapsed / layer.FadeDuration;
    if (fadeProgress < 1)
        FadeOutLastClip(layer, fadeProgress);
    const auto& tracks = m_Table->State(layer.State).Clip->Tracks;
    const auto& channels = m_Table->ChannelsOf(layer.State);    // for each track, the index of the channel that it moves
    for (size_t i = 0; i < tracks.size(); ++i) {
        float clipValues[4] = {};
        tracks[i].Sample(layer.Time, clipValues);
        MixIntoPose(layer, static_cast<size_t>(channels[i]), clipValues, fadeProgress);
    }
}

/// Fades the channels that the last clip moved, but the new one doesn't: from `PoseBeforeFade` to the pose of the layer below, which
/// `UpdatePose` has just copied into `layer.Pose`.
void Animator::FadeOutLastClip(Layer& layer, float fadeProgress) const
{
    const auto& channelsOfNewClip = m_Table->ChannelsOf(layer.State);
    for (size_t i = 0; i < layer.Pose.size(); ++i) {
        const bool wasMoved = layer.PoseBeforeFade[i].IsSet;
        if (!wasMoved)
            continue;
        const bool isMovedByNewClip = std::ranges::find(channelsOfNewClip, static_cast<int>(i)) != channelsOfNewClip.end();
        if (isMovedByNewClip)
            continue;
        Sample below = layer.Pose[i];
        if (!below.IsSet)
            SetNeutral(m_Table->Channels()[i].Property, below.Values);
        MixIntoPose(layer, i, below.Values, fadeProgress);
    }
}

/// Sets a channel in the layer's pose to `newValues`. During a fade, mixes these with the values before the fade, if there were any. If the
/// layer's weight is below 1, mixes the result with the values of the layer below, of which the pose began as a copy.
void Animator::MixIntoPose(Layer& layer, size_t channel, const float* newValues, float fadeProgress) const
{
    auto& sample = layer.Pose[channel];
    const auto& beforeFade = layer.PoseBeforeFade[channel];
    const bool isFading = fadeProgress < 1 && beforeFade.IsSet;
    if (layer.Weight >= 1 && !isFading) {
        std::copy_n(newValues, 4, sample.Values);
        sample.IsSet = true;
        return;
    }
    if (!sample.IsSet)    // no layer below moves the channel
        SetNeutral(m_Table->Channels()[channel].Property, sample.Values);
    for (int i = 0; i < 4; ++i) {
        const float faded = beforeFade.IsSet ? Lerp(beforeFade.Values[i], newValues[i], fadeProgress) : newValues[i];
        sample.Values[i] = Lerp(sample.Values[i], faded, layer.Weight);
    }
    sample.IsSet = true;
}

/// Moves the animated objects to the new pose. Objects that no clip moves any more return to their rest pose.
void Animator::ApplyPose()
{
    for (size_t i = 0; i < m_Channels.size(); ++i) {
        if (m_Layers.empty())    // cleared by `OnDisable`, because `ApplySample` has just hidden the animator's own object
            return;
        const auto& sample = m_Layers.back().Pose[i];    // the last layer has the final pose
        if (sample.IsSet)
            ApplySample(i, sample);
        else if (m_AppliedSamples[i].IsSet)
            ReturnToRest(i);
    }
}

void Animator::ReturnToRest(size_t channel)
{
    const auto property = m_Table->Channels()[channel].Property;
    Sample rest;
    SetNeutral(property, rest.Values);
    if (property == MotionProperty::Show)
        rest.Values[0] = m_Channels[channel].IsActiveAtRest;
    ApplySample(channel, rest);
    m_AppliedSamples[channel].IsSet = false;    // the target rests now, so `ApplyPose` doesn't call `ReturnToRest` again
}

/// Binds the channels of all children that exist already, before anything moves the children: `Bind` stores their present poses as their
/// rest poses.
void Animator::BindChildren()
{
    for (size_t i = 0; i < m_Channels.size(); ++i) {
        const auto& target = m_Table->Channels()[i].Target;
        const bool isOwnObject = target.empty();    // bound when a clip first moves it; until then, other code may place it
        if (!m_Channels[i].IsBound && !isOwnObject && Object().Find(target))
            Bind(i);
    }
}

/// Finds the target of a channel and remembers its current pose as its rest pose.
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
    channel.IsActiveAtRest = channel.Target->IsSelfActive();
}

/// Sets the property that a channel animates, such as the rotation or the tint of its target, unless the last sample was the same.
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
