// PrintableGamesListController: lists the printable games in the order in which lessons unlock them.
#pragma once

#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class PrintableGamesListController : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, listItemTemplate); }

private:
    void Enabled() override; // the child may have earned more packs

    Asset<ObjectTemplate> listItemTemplate;
};
