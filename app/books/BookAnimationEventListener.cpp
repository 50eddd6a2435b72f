#include "app/books/BookAnimationEventListener.h"

COMPONENT(BookAnimationEventListener)

const Messages& BookAnimationEventListener::Handlers() const {
    using Self = BookAnimationEventListener;
    static const Messages all{{"ShowTable", &Self::ShowTable},
                              {"ShowPages", &Self::ShowPages},
                              {"OpenComplete", &Self::OpenComplete},
                              {"CloseComplete", &Self::CloseComplete}};
    return all;
}
