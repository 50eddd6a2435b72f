// PrintableGamesListController: the games that are printed, in the order of the lessons that bring them.
#pragma once

#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class PrintableGamesListController : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, listItemTemplate); }

private:
    void Enabled() override; // with the packs that the child has by now

    Asset<ObjectTemplate> listItemTemplate;
};
