#include "game/modes/tutorial/lesson_panel.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float ReadingSeconds = 2;
}

void LessonPanel::OnStart()
{
    m_CloseButton->OnClick().Add(this, &LessonPanel::Close);
    EscapeManager::Register(*this, EscapeOrder::Lesson, [this] {
        const bool mayClose = m_MayClose;
        if (mayClose)
            Close();
        return mayClose;
    });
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
            ring->Destroy();
    }
    m_Rings.clear();
    std::string keys;
    for (const auto& control : m_Controls) {
        if (!control->IsActive())
            continue;    // the options offer another
        m_Rings.push_back(m_AddRing(*control));
        if (const auto key = control->Find("Key/Label"))
            keys += (keys.empty() ? "" : "   ") + key->Get<Label>()->Text();
    }
    m_KeysText->SetText(keys);
    m_KeysText->Object().SetActive(!keys.empty());
}

void LessonPanel::Instruct(const std::string& text, const std::string& tip, const std::vector<Ref<SceneObject>>& controls)
{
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
    m_CloseButton->Caption()->SetText(LanguageManager::Data().common.close);
    m_CloseButton->SetInteractable(false);
    m_CloseButton->Object().SetActive(true);
    co_await Seconds(ReadingSeconds);
    m_CloseButton->SetInteractable(true);
    m_MayClose = true;
    co_await Until([this] { return !m_MayClose; });
}

void LessonPanel::Close()
{
    AudioManager::PlayClickSound();
    m_MayClose = false;
    Hide();
}
}
