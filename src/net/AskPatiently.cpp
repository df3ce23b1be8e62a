/*
 * Asks up to four times, one, two and four seconds apart, repeating only after kFailed; the fourth
 * answer is returned whatever it is.
 */
#include "net/AskPatiently.h"

namespace net {

engine::Task<GameServer::Answer> AskPatiently(M3NetCode code, engine::Json body, engine::CancelToken owner) {
  for (const float pause : {1, 2, 4}) {  // seconds
    GameServer::Answer answer = co_await GameServer::Ask(code, body, owner);
    if (answer.code != GameServer::Answer::kFailed) co_return answer;
    co_await engine::RealSeconds(pause);
  }
  co_return co_await GameServer::Ask(code, std::move(body), owner);
}

}  // namespace net
