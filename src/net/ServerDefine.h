#pragma once
// Tolerant readers for the server's answers, whose fields may be missing, null or of another kind.
//
//   int rank = ServerDefine::SafeGetInt(answer.data, "rank_id", 0);
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace net::ServerDefine {

std::string SafeGetString(const engine::Json& node, std::string_view key, std::string_view fallback = {});
int SafeGetInt(const engine::Json& node, std::string_view key, int fallback = 0);

// --- the game doesn't call these yet ---
bool SafeGetBool(const engine::Json& node, std::string_view key, bool fallback = false);

}  // namespace net::ServerDefine
