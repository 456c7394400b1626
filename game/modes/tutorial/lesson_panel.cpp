#include "game/modes/tutorial/lesson_panel.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float ReadingSeconds = 2;
}

void LessonPanel::OnStart()
{
    m_CloseButton->OnClick().Add(this, &LessonPanel::Close);
    EscapeManager::Register(*this, EscapeOrder::Lesson, [this] { return m_MayClose; }, [this] { Close(); });
}

void LessonPanel::Hide()
{
    PointAt({});
    m_Panel->SetActive(false);
}

void LessonPanel::PointAt(std::vector<Ref<SceneObject>> controls)
{
    m_Controls = std::move(controls);
    for (const auto& ring : m_Rings) {
        if (ring)
            ring->Remove();
    }
    m_Rings.clear();
    std::string keys;
    for (const auto& control : m_Controls) {
        if (!control->IsActive())
            continue;    // the options offer another
        m_Rings.push_back(m_AddRing(*control));
        std::vector<std::string> caps;
        for (const auto& child : control->Children()) {
            if (child->Name() == "Key")
                caps.push_back(child->Child("Label").Get<Label>()->Text());
        }
        if (caps.size() > 1 && m_StickKey != Key::None)
            caps = {KeyLabel(m_StickKey)};
        for (const auto& cap : caps)
            keys += (keys.empty() ? "" : "   ") + cap;
    }
    m_KeysText->SetText(keys);
    m_KeysText->Object().SetActive(!keys.empty());
}

void LessonPanel::Instruct(const std::string& text, const std::string& tip, const std::vector<Ref<SceneObject>>& controls, Key stickKey)
{
    m_IsInforming = m_MayClose = false;
    m_StickKey = stickKey;
    PointAt(controls);
    m_Text->SetText(text);
    m_TipText->SetText(tip);
    m_TipText->Object().SetActive(!tip.empty());
    m_CloseButton->Object().SetActive(false);
    m_Panel->SetActive(true);
}

Routine LessonPanel::CoInform(std::string text)
{
    Instruct(text);
    m_IsInforming = true;
    m_CloseButton->Caption()->SetText(LanguageManager::Data().common.close);
    m_CloseButton->SetInteractable(false);
    m_CloseButton->Object().SetActive(true);
    co_await Seconds(ReadingSeconds);
    m_CloseButton->SetInteractable(true);
    m_MayClose = true;
    co_await Until([this] { return !m_IsInforming; });
}

void LessonPanel::Close()
{
    AudioManager::PlayClickSound();
    m_IsInforming = m_MayClose = false;
    Hide();
}
}
