// TableDetailsManager: what lies around on the table, each time something else.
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
    std::vector<Ref<Object>> detailGroups;              // one of them is shown
};
