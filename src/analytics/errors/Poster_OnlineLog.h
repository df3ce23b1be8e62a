#pragma once
// Follows the windows of those players from afar for whom it is turned on.
#include <string_view>

#include "config/posters/PosterBase.h"
#include "core/DebugView.h"

namespace analytics {

class Poster_OnlineLog : public config::PosterOf<Poster_OnlineLog> {
 public:
  Poster_OnlineLog() : PosterOf("poster-9bg3jkr7f") {}
};

inline void OnlineLog(std::string_view content) {
  if (Poster_OnlineLog::Instance().Switch(false)) core::DebugView::online(content);
}

}  // namespace analytics
