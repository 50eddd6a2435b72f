// AccountReports: tells analytics and outside services who is using the app, whenever that changes.
#pragma once

#include "engine/base/Kept.h"

class AccountReports : public Kept {
public:
    // Records any migrations of stored data that ran before analytics was ready.
    static void RecordPendingMigrations();

protected:
    void Initialize() override;
};
