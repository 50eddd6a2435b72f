// TableDetailsManager: the objects lying around on the table, which are different each time.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"

class TableDetailsManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void PlaceAnchors() const;

    Ref<Camera> tableCamera;
    std::vector<Ref<Object>> leftAnchors, rightAnchors; // follow the edges of the screen
    std::vector<Ref<Object>> detailGroups;              // only one of them is shown
};
