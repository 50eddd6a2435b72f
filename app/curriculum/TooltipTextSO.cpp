#include "app/curriculum/TooltipTextSO.h"

#include "app/curriculum/ReadType.h"

DATA_ASSET(TooltipTextSO)

void TooltipTextPair::Fields(Archive& archive) {
    ReadType(archive, type);
    archive(Content, text);
}
