#pragma once
#include "home/HomePages.h"

namespace engine {
class Node;
}

namespace home {

// Opens the page of this tab there; null while there is none.
TabPage* OpenPage(EnTabTag tag, engine::Node* attachPoint);

}  // namespace home
