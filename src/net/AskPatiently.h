#pragma once
// For what nobody should have to try again himself: a game server that stumbles is asked some more times, seconds apart.
// In all else this is GameServer::Ask.
#include "net/GameServer.h"

namespace net {

engine::Task<GameServer::Answer> AskPatiently(M3NetCode code, engine::Json body,
                                              engine::CancelToken owner = {});

}  // namespace net
