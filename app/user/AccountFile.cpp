#include "app/user/AccountFile.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <algorithm>

std::filesystem::path AccountFile::Path() { return Files::DataFolder() / "UserData.json"; }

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

bool AccountFile::Save() {
    try {
        Write();
        return true;
    } catch (const FileError& error) {
        Event<>* trouble = error.IsDiskFull() ? &DiskFull : &FolderClosed;
        if (std::exchange(toldTrouble, trouble) != trouble) (*trouble)();
        LogUtil::Error(error.IsDiskFull() ? "Disk full, cannot save user data."
                                          : fmt::format("Error saving user data: {}", error.what()));
    } catch (const std::exception& error) {
        LogUtil::Error(fmt::format("Error saving user data: {}", error.what()));
    }
    WriteLater().Forget();
    return false;
}

void AccountFile::Write() {
    isWritten = false;
    DiskSpace::Keep(Path(), ToJson(Users().Grownup()));
    isWritten = true;
    toldTrouble = nullptr;
}

Task<> AccountFile::WriteLater() {
    static constexpr double PauseInMilliseconds = 10000;
    if (std::exchange(triesAgain, true)) co_return;
    while (!isWritten) {
        co_await Delay(PauseInMilliseconds);
        try {
            if (!isWritten) Write();
        } catch (const std::exception&) {} // Save has told already what went wrong
    }
    triesAgain = false;
}

// --- An account that a newer app has saved ---

static std::filesystem::path WaitingAccount() { return Files::DataFolder() / "UserData.newer.json"; }

void AccountFile::PutAsideUntilUpdated() {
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
