// GrownupAdminPortalManager: adds a child to a class, for the child's page in UIProfileManagement.
#pragma once

#include "engine/scene/Script.h"
#include "engine/ui/Document.h"
#include "older/portal/JoinClassView.h"

class GrownupAdminPortalManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    Ref<Document> mainDocument;
    Held<JoinClassView> joinClass;
};
