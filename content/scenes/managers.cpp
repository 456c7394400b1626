#include "content/scenes/managers.h"

#include "content/screens/overlays.h"
#include "game/battle/graphic_manager.h"
#include "game/frame/advertisements_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/device_log_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/escape_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/save_notices.h"
#include "game/frame/social_manager.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
namespace {
template <class Manager>
void AddMissing(SceneBuilder& scene)
{
    if (!Manager::HasInstance())
        scene.Add(std::string(ClassName<Manager>())).template Add<Manager>();
}

template <class... Managers>
void AddAllMissing(SceneBuilder& scene)
{
    (AddMissing<Managers>(scene), ...);
}
}

void AddManagers(SceneBuilder& scene)
{
    AddAllMissing<LanguageManager, GameSettingManager, AudioManager, GraphicManager, PlayerDataManager, AccountBookManager, XPLogManager,
                  DeviceLogManager, SocialManager, CloudDataManager, AdvertisementsManager, EscapeManager, SaveNotices,
                  Multiplayer::MultiplayerManager>(scene);
    if (!Dialog::HasInstance())
        AddOverlays(scene);
}
}
