#include "app/user/AccountFile.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/store/Files.h"

#include <algorithm>

static constexpr auto Name = "UserData.json";

std::filesystem::path AccountFile::Path() { return Files::DataFolder() / Name; }

// --- Loading ---

static void KeepProgress(const std::string& damagedFile) {
    for (const std::string& record : WholeRecords(damagedFile)) {
        try {
            const auto child = FromJson<ChildModel>(record, Nulls::Skip);
            if (child.LastLessonCompletedStamp() > 0) UnsyncedDataPersistence::SetProgressOfAbsent(child);
        } catch (const std::runtime_error&) {} // is damaged too, or no child
    }
}

std::optional<GrownupModel> AccountFile::Load() {
    std::error_code error;
    if (!exists(Path(), error) && !error) return std::nullopt;
    std::string stored;
    try {
        stored = Files::Read(Path());
        return FromJson<GrownupModel>(stored, Nulls::Skip);
    } catch (const std::exception& failure) {
        KeepProgress(stored);
        // The file may still be mended by hand, so the new account must not replace it.
        const auto aside =
            Files::DataFolder() / fmt::format("UserData.unreadable-{}.json", Clock::UnixSeconds());
        rename(Path(), aside, error);
        LogUtil::Error(fmt::format("Failed to load user data: {}; it is kept as {}", failure.what(),
                                   error ? Path().string() : aside.string()),
                       LogContext::UserData);
        return std::nullopt;
    }
}

// --- Saving ---

AccountFile::AccountFile() : file(Name, [] { return ToJson(Users().Grownup()); }, &TellTrouble) {}

bool AccountFile::Save() {
    file.Change();
    SavedFile::SaveAll();
    return !file.HasTrouble();
}

Task<> AccountFile::TellEndOfTrouble() {
    co_await Until([] { return !I().file.HasTrouble(); });
    TroubleOver();
}

void AccountFile::TellTrouble(const std::exception& error) {
    const auto* ofDisk = dynamic_cast<const FileError*>(&error);
    if (ofDisk) (ofDisk->IsDiskFull() ? DiskFull : FolderClosed)();
    LogUtil::Error(ofDisk && ofDisk->IsDiskFull() ? "Disk full, cannot save user data."
                                                  : fmt::format("Error saving user data: {}", error.what()));
    TellEndOfTrouble().Forget();
}

// --- An account that a newer app has saved ---

static std::filesystem::path WaitingAccount() { return Files::DataFolder() / "UserData.newer.json"; }

void AccountFile::PutAsideUntilUpdated() {
    SavedFile::Finish();
    std::error_code error;
    rename(Path(), WaitingAccount(), error);
    if (error) LogUtil::Error("Cannot keep the newer account: " + error.message(), LogContext::UserData);
}

void AccountFile::TakeBack() {
    try {
        if (!exists(WaitingAccount())) return;
        auto account = FromJson<GrownupModel>(Files::Read(WaitingAccount()), Nulls::Skip);
        if (std::ranges::any_of(account.children, &ChildModel::IsOfNewerApp)) return;
        rename(WaitingAccount(), Path());
        PrefsUtil::SetExplicitlyLoggedOut(account.teacherId > 0);
    } catch (const std::exception& error) {
        LogUtil::Warning(fmt::format("The newer account still has to wait: {}", error.what()));
    }
}

void AccountFile::GiveUpWaitingAccount() {
    std::error_code error; // ignored: mostly no account is waiting
    rename(WaitingAccount(),
           Files::DataFolder() / fmt::format("UserData.newer-{}.json", Clock::UnixSeconds()), error);
}
