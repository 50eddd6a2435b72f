// AccountFile: UserData.json, which holds the signed-in account with its children.
#pragma once

#include "app/user/GrownupModel.h"
#include "engine/base/Event.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"
#include "engine/store/SavedFile.h"

#include <filesystem>

class AccountFile {
public:
    AccountFile();
    static AccountFile& I() { return Single<AccountFile>(); }

    // The account could not be saved; the disk is full, or the folder takes no files at all. It is tried
    // again by itself, and each trouble is told once until a save has worked.
    static inline Event<> DiskFull, FolderClosed;
    static inline Event<> TroubleOver; // all is saved by now

    static std::filesystem::path Path();
    // None without a file. A damaged one is put aside: it may still be mended by hand.
    static std::optional<GrownupModel> Load();
    bool Save(); // false if the last attempt has failed

private:
    static void TellTrouble(const std::exception& error);
    static Task<> TellEndOfTrouble();

    SavedFile file;
};
