/*
 * Keeps one running task for each code; Ask replaces the question, and Run repeats while it is
 * due.
 */
#include "activities/teamevents/TeamTalk.h"

#include "net/GameServer.h"

namespace activities {

using net::GameServer;

void TeamTalk::Ask(net::M3NetCode code, Body body, Hear hear) {
  const bool isAsking = IsAsking(code);
  m_questions[code] = {std::move(body), std::move(hear)};
  if (!isAsking) Run(code, m_running.Token()).Start();
}

void TeamTalk::End() {
  m_running.Cancel();
  m_questions.clear();
}

engine::Task<> TeamTalk::Run(net::M3NetCode code, engine::CancelToken running) {
  while (m_questions[code].isDue) {
    // Lowered before asking: an Ask during the wait raises it again, for another round.
    m_questions[code].isDue = false;
    const auto answer = co_await GameServer::AskUntilAnswered(code, m_questions[code].body(), running);
    // A copy, because hear may call Ask or End, which replace or erase the original.
    const Hear hear = m_questions[code].hear;
    hear(answer.IsOk() ? answer.data : engine::Json());
    if (running.IsCancelled()) co_return;
  }
  m_questions.erase(code);
}

}  // namespace activities
