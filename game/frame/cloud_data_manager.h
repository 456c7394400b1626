#pragma once

#include "game/frame/player_data.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The copy of the profile in the player's account, and a snapshot of it for restoring lost data. Both need somebody who
/// is signed in. The copy is never overwritten unseen: a save reads it first, unless this run knows it already.
class CloudDataManager : public PersistentManager<CloudDataManager> {
public:
    struct Copy {
        bool WasRead = false;              // false: nobody knows what is there
        bool IsDamaged = false;            // an answer came, but makes no sense
        std::optional<PlayerData> Data;    // none: there is nothing yet
    };
    static Answer<Copy> Load();
    static Answer<Copy> LoadSnapshot();

    /// Which of the two counts: the profile in use, or the copy. The one that was played longer, unless they belong to
    /// different accounts, or the copy is damaged; then the player must say.
    enum class Newer : uint8_t { Neither, Local, Cloud, OtherAccount, Damaged };
    static Newer Compare(const Copy& copy);

    /// The profile in use. False if it isn't saved: nobody is signed in, the service fails, or the copy there counts.
    static Answer<bool> Save();
    static Answer<bool> CreateSnapshot();
    /// From now on the profile in use takes the place of the copy, whatever that holds.
    static void TakeSlot();
    /// Whether it does.
    static bool HasSlot();
    /// The copy stays as it is in this run, unless the player decides otherwise.
    static void LeaveSlot();
    /// The player has decided: the profile in use is that of the account now, here and in the cloud.
    static Answer<bool> TakeOver();
    /// He has decided for the copy: it takes the place of the profile here.
    static Answer<bool> Restore();

private:
    Routine CoRead(const char* slot, Answer<Copy> answer);
    Routine CoFirstSave(Answer<bool> answer);
    Routine CoRestore(Answer<bool> answer);
    static void Claim();

    std::string m_SlotOf, m_LeftSlotOf;    // the account whose slot was taken, or left alone
};
}
