#include "core/utils/Lists.h"

#include "core/DebugView.h"
#include "engine/base/Format.h"

namespace core::Utils {

void ReportListSwitch(int index1, int index2, size_t count) {
  DebugView::Assert(
      engine::Format("the list or index have something wrong, index1:{}    index2:{}    list count:{}",
                     index1, index2, count));
}

}  // namespace core::Utils
