// AccountReports: tells analytics and the services outside whose app this is, whenever that changes.
#pragma once

#include "engine/base/Kept.h"

class AccountReports : public Kept {
public:
    // Records the updates of stored data that were made before analytics were ready.
    static void RecordPendingMigrations();

protected:
    void Initialize() override;
};
