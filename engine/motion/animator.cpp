#include "engine/motion/animator.h"

#include "engine/core/time.h"

#include <algorithm>

namespace {
constexpr float StandingSpeed = 0.2f;    // units a second; slower, the ground says nothing about the gait

std::vector<Animator*> g_Active;

/// What a channel shows where no clip moves it.
void Rest(MotionProperty property, float* values)
{
    const float rest = property == MotionProperty::Scale || property == MotionProperty::Tint ? 1.0f : 0.0f;
    std::fill_n(values, 4, rest);
}
}

Animator::Animator(std::string_view table) : Animator(MotionStateTable::Named(table)) {}

Animator::Animator(std::shared_ptr<const MotionStateTable> table) : m_Table(std::move(table)), m_Parameters(m_Table->ParameterCount()) {}

void Animator::OnEnable()
{
    g_Active.push_back(this);
    if (m_Layers.empty())
        Begin();
}

void Animator::OnDisable()
{
    std::erase(g_Active, this);
    m_Layers.clear();    // the next activation begins anew
}

void Animator::Begin()
{
    const auto& starts = m_Table->Starts();
    int layers = static_cast<int>(starts.size());
    for (int state = 0; state < m_Table->StateCount(); ++state)
        layers = std::max(layers, m_Table->State(state).Layer + 1);
    m_Layers.assign(static_cast<size_t>(layers), {});
    m_Channels.resize(m_Table->Channels().size());
    m_Written.resize(m_Channels.size());
    BindChildren();
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        m_Layers[i].From.resize(m_Channels.size());
        m_Layers[i].Pose.resize(m_Channels.size());
        if (i < starts.size())
            m_Layers[i].State = starts[i];
    }
    m_IsStale = true;
}

void Animator::Rebind()
{
    std::ranges::fill(m_Parameters, std::nullopt);
    if (!m_Layers.empty())
        Begin();
}

void Animator::CrossFade(std::string_view name, float seconds, int layer)
{
    const int state = m_Table->Find(name, layer);
    if (state < 0)
        return;
    if (m_Layers.empty()) {
        if (!Object().IsActive())
            return;
        Begin();    // asked for in the frame of its activation, before its own turn
    }
    Change(m_Layers[static_cast<size_t>(m_Table->State(state).Layer)], state, seconds);
}

void Animator::Change(Layer& layer, int state, float seconds)
{
    layer.From = layer.Pose;
    layer.State = state;
    layer.Time = 0;
    layer.Fade = 0;
    layer.FadeLength = seconds;
    layer.IsStill = false;
    layer.MayLeave = true;
    PassEvents(*m_Table->State(state).Clip, -1, 0);
}

bool Animator::IsIn(std::string_view name) const
{
    return std::any_of(m_Layers.begin(), m_Layers.end(),
                       [&](const Layer& layer) { return layer.State >= 0 && m_Table->State(layer.State).Name == name; });
}

void Animator::SetFloat(std::string_view parameter, float value)
{
    const int number = m_Table->FindParameter(parameter);
    if (number < 0 || std::exchange(m_Parameters[static_cast<size_t>(number)], value) == value)
        return;
    for (auto& layer : m_Layers) {
        layer.IsStill = false;
        layer.MayLeave = true;
    }
}

float Animator::Parameter(std::string_view name, float otherwise) const
{
    const int number = m_Table->FindParameter(name);
    return number < 0 ? otherwise : m_Parameters[static_cast<size_t>(number)].value_or(otherwise);
}

void Animator::SetLayerWeight(int layer, float weight)
{
    if (layer < 0 || layer >= static_cast<int>(m_Layers.size()))
        return;
    m_Layers[static_cast<size_t>(layer)].Weight = weight;
    m_IsStale = true;
}

float Animator::ClipLength(std::string_view state) const
{
    const int found = m_Table->Find(state);
    return found < 0 ? 0 : m_Table->State(found).Clip->Length;
}

Event<>& Animator::OnEvent(std::string_view name)
{
    const auto known = m_Events.find(name);
    return known != m_Events.end() ? known->second : m_Events[std::string(name)];
}

void Animator::AdvanceAll()
{
    const auto active = g_Active;    // a clip or a listener may switch some off; they end with the frame
    for (Animator* animator : active) {
        if (animator->IsActive())
            animator->Advance(animator->m_IsRealTime ? Time::RealDelta() : Time::Delta());
    }
    for (Animator* animator : active) {
        for (const auto& event : std::exchange(animator->m_Passed, {}))
            animator->OnEvent(event).Raise();
    }
}

void Animator::Advance(float deltaTime)
{
    bool isStill = !m_IsStale;
    for (auto& layer : m_Layers) {
        if (layer.State < 0 || layer.IsStill)
            continue;
        AdvanceLayer(layer, deltaTime);
        isStill = false;
    }
    if (isStill)
        return;
    static const std::vector<Sample> nothing;
    for (size_t i = 0; i < m_Layers.size(); ++i)
        Pose(m_Layers[i], i == 0 ? nothing : m_Layers[i - 1].Pose);
    Write();
    m_IsStale = false;
}

void Animator::AdvanceLayer(Layer& layer, float deltaTime)
{
    if (!FollowTransition(layer)) {
        const auto& state = m_Table->State(layer.State);
        const auto& clip = *state.Clip;
        const float speed = m_Speed * SpeedOf(state);
        const float before = layer.Time;
        layer.Time += deltaTime * speed;
        PassEvents(clip, before, layer.Time);
        if (clip.Loops) {
            if (layer.Time >= clip.Length || layer.Time < 0) {
                layer.Time -= std::floor(layer.Time / clip.Length) * clip.Length;
                if (speed > 0)
                    PassEvents(clip, -1, layer.Time);
            }
        } else if (layer.Time >= clip.Length && !state.Next.empty()) {
            const int next = m_Table->Find(state.Next, state.Layer);
            if (next >= 0)
                Change(layer, next, state.NextFade);
        } else {
            layer.Time = std::clamp(layer.Time, 0.0f, clip.Length);
        }
    }
    layer.Fade += deltaTime;
    const auto& state = m_Table->State(layer.State);
    layer.IsStill = !state.Clip->Loops && state.Next.empty() && layer.Fade >= layer.FadeLength &&
                    (layer.Time >= state.Clip->Length || state.Clip->Tracks.empty());
}

float Animator::SpeedOf(const MotionState& state) const
{
    if (state.Ground > 0 && std::abs(m_GroundSpeed) > StandingSpeed)
        return m_GroundSpeed / state.Ground;
    return state.SpeedParameter < 0 ? 1 : m_Parameters[static_cast<size_t>(state.SpeedParameter)].value_or(1);
}

void Animator::PassEvents(const MotionClip& clip, float from, float to)
{
    for (const auto& event : clip.Events) {
        if (event.Time > from && event.Time <= to)
            m_Passed.push_back(event.Name);
    }
}

bool Animator::FollowTransition(Layer& layer)
{
    if (!std::exchange(layer.MayLeave, false))
        return false;
    for (const auto& [transition, to] : m_Table->ExitsOf(layer.State)) {
        auto& parameter = m_Parameters[static_cast<size_t>(transition.Parameter)];
        if ((parameter.value_or(0) != 0) != transition.Wanted)
            continue;
        if (transition.IsTrigger)
            parameter.reset();
        Change(layer, to, transition.Fade);
        return true;
    }
    return false;
}

/// The pose of a layer over the one below it: its clip, coming from the pose at the last change.
void Animator::Pose(Layer& layer, const std::vector<Sample>& below)
{
    auto& pose = layer.Pose;
    if (below.empty())
        std::ranges::fill(pose, Sample{});
    else
        std::ranges::copy(below, pose.begin());
    if (layer.State < 0)
        return;
    const float arrived = layer.Fade >= layer.FadeLength ? 1 : layer.Fade / layer.FadeLength;
    const auto mix = [&](size_t channel, const float* values) {
        auto& sample = pose[channel];
        const auto& from = layer.From[channel];
        if (values && layer.Weight >= 1 && (arrived >= 1 || !from.IsSet)) {    // nothing shines through
            std::copy_n(values, 4, sample.Values);
            sample.IsSet = true;
            return;
        }
        if (!sample.IsSet)
            Rest(m_Table->Channels()[channel].Property, sample.Values);
        for (int i = 0; i < 4; ++i) {
            const float to = values ? values[i] : sample.Values[i];
            const float wanted = from.IsSet ? Lerp(from.Values[i], to, arrived) : to;
            sample.Values[i] = Lerp(sample.Values[i], wanted, layer.Weight);
        }
        sample.IsSet = true;
    };
    const auto& tracks = m_Table->State(layer.State).Clip->Tracks;
    const auto& channels = m_Table->ChannelsOf(layer.State);
    if (arrived < 1) {    // what only the old state moved goes back
        for (size_t i = 0; i < pose.size(); ++i) {
            if (layer.From[i].IsSet && std::find(channels.begin(), channels.end(), static_cast<int>(i)) == channels.end())
                mix(i, nullptr);
        }
    }
    for (size_t i = 0; i < tracks.size(); ++i) {
        float values[4] = {};
        tracks[i].Sample(layer.Time, values);
        mix(static_cast<size_t>(channels[i]), values);
    }
}

void Animator::Write()
{
    // A clip that hides its own object switches the animator off: then there are no layers any more.
    for (size_t i = 0; !m_Layers.empty() && i < m_Layers.back().Pose.size(); ++i) {
        const auto& pose = m_Layers.back().Pose;
        if (pose[i].IsSet) {
            WriteChannel(i, pose[i]);
        } else if (m_Written[i].IsSet) {
            Sample rest;
            Rest(m_Table->Channels()[i].Property, rest.Values);
            if (m_Table->Channels()[i].Property == MotionProperty::Show)
                rest.Values[0] = m_Channels[i].WasShown;
            WriteChannel(i, rest);
            m_Written[i].IsSet = false;
        }
    }
}

/// Children rest as they were built: by the time a clip first moves an arm, its hand may have reached for something.
void Animator::BindChildren()
{
    for (size_t i = 0; i < m_Channels.size(); ++i) {
        const auto& target = m_Table->Channels()[i].Target;
        if (!m_Channels[i].IsBound && !target.empty() && Object().Find(target))
            Bind(i);
    }
}

/// The object itself rests where it is when a clip first moves it, and so do children that come later.
void Animator::Bind(size_t number)
{
    auto& channel = m_Channels[number];
    channel.IsBound = true;
    channel.Target = Object().Find(m_Table->Channels()[number].Target);
    if (!channel.Target)
        return;
    channel.Tint = channel.Target->Get<Tintable>();
    channel.Mover = channel.Target->Get<Movable>();
    channel.RestPosition = channel.Target->LocalPosition();
    channel.RestRotation = channel.Target->LocalRotation();
    channel.RestScale = channel.Target->LocalScale();
    channel.WasShown = channel.Target->IsSelfActive();
}

void Animator::WriteChannel(size_t number, const Sample& sample)
{
    auto& written = m_Written[number];
    if (written.IsSet && std::equal(sample.Values, sample.Values + 4, written.Values))
        return;
    written = sample;
    written.IsSet = true;
    auto& channel = m_Channels[number];
    if (!channel.IsBound)
        Bind(number);
    if (!channel.Target)
        return;
    auto& target = *channel.Target;
    const float* values = sample.Values;
    switch (m_Table->Channels()[number].Property) {
    case MotionProperty::Turn: target.SetLocalRotation(channel.RestRotation * Turn{values[0]}); break;
    case MotionProperty::Move:
        if (channel.Mover)
            channel.Mover->SetMotionMove({values[0], values[1]});
        else
            target.SetLocalPosition(channel.RestPosition + Vec2{values[0], values[1]});
        break;
    case MotionProperty::Scale: target.SetLocalScale(channel.RestScale * Vec2{values[0], values[1]}); break;
    case MotionProperty::Show: target.SetActive(values[0] > 0.5f); break;
    case MotionProperty::Tint:
        if (channel.Tint)
            channel.Tint->SetMotionTint({values[0], values[1], values[2], values[3]});
        break;
    }
}
