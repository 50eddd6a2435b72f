// GrownupSO: an account defined in a file, with its children:
//
//     <GrownupSO grownupName="Ana"><children><ChildModel childsName="Mia"/></children></GrownupSO>
#pragma once

#include "app/user/GrownupModel.h"
#include "engine/assets/DataAsset.h"

struct GrownupSO : DataAsset {
    GrownupModel Grownup;

    void Fields(Archive& archive) override { Grownup.Fields(archive); }
};
