// AccountFile: UserData.json, which holds the signed-in account and its children.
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

    // The account couldn't be saved because the disk is full or the folder isn't writable. Saving is retried
    // automatically, and each problem is reported once until a save succeeds.
    static inline Event<> DiskFull, FolderNotWritable;
    static inline Event<> SavingWorksAgain;

    static std::filesystem::path Path();
    // Empty if there is no file. A damaged file is set aside, so that it can still be repaired by hand.
    static std::optional<GrownupModel> Load();
    // Saves UserManager's account, usually in the background. False if the previous attempt failed.
    bool Save();

private:
    static void ReportTrouble(const std::exception& error);
    static Task<> ReportOnceSavingWorksAgain();

    SavedFile file;
};
