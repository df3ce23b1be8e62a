#include "home/UIViewIcon.h"

namespace home {

UIViewIcon::UIViewIcon() { MayLackParts(); }
UIViewIcon::~UIViewIcon() = default;

}  // namespace home
