#include "game/modes/defense/building_site.h"

#include "game/characters/character_ui.h"

namespace Korvane {
namespace {
constexpr float RepairIconHeight = 0.5f;    // units above the health bar
}

void BuildingSite::OnCreate()
{
    Receive("SyncConstructed", &BuildingSite::SyncConstructed, From::Master);
    Receive("SyncDestroyed", &BuildingSite::SyncDestroyed, From::Master);
    m_RepairIcon->SetActive(false);
}

void BuildingSite::OnFrame()
{
    m_RepairIcon->SetActive(m_IsRepairing && m_Construction);
    if (m_Construction)
        m_RepairIcon->SetPosition(m_Construction->CharacterUI().m_Canvas->Position() + Vec2{0, RepairIconHeight});
}

/// Called by the master: connects a new building with this site and tells all machines.
void BuildingSite::SetConstruction(BaseCharacterController& construction, bool facesLeft)
{
    WhenDead(construction, *this, [this] {
        Send("SyncDestroyed", To::All);
        m_OnDestroyed.Raise();
    });
    Send("SyncConstructed", To::All, construction.ViewId(), facesLeft);
}

/// Takes over the new building and hides the picture of the empty site. `viewID` is the network id of the building.
void BuildingSite::SyncConstructed(int viewID, bool facesLeft)
{
    const auto identity = NetworkIdentity::Find(viewID);
    m_Construction = identity ? identity->Object().Get<BaseCharacterController>() : nullptr;
    m_EmptySitePicture->SetActive(!m_Construction);
    if (m_Construction)
        m_Construction->Object().SetRotation(facesLeft ? Turn{} : Mirrored);    // the drawings face left
}

void BuildingSite::SyncDestroyed()
{
    m_Construction = nullptr;
    m_IsRepairing = false;
    m_EmptySitePicture->SetActive(true);
}
}
