#pragma once
// What a team event asks the game server in a round: one question of a kind at a time, each until it is answered, and
// always with what holds then. So a total that was told late, or twice, does no harm:
//
//   m_talk.Ask(M3NetCode::Union_GVE_ReportProgress,
//              [this] { return engine::Json::Object{{"progress", Total()}}; },
//              [this](const engine::Json& data) { ShowTeam(data["clan_score"].AsInt()); });
//   m_talk.End();                      // another round, or another team: answers that still come aren't heard
//
// What is asked for while its answer is on the way is asked once more after it. A refusal is heard as null.
#include <functional>
#include <map>

#include "engine/base/Json.h"
#include "engine/loop/Task.h"
#include "net/socket/M3NetCode.h"

namespace activities {

class TeamTalk {
 public:
  using Body = std::function<engine::Json()>;
  using Hear = std::function<void(const engine::Json& data)>;
  void Ask(net::M3NetCode code, Body body, Hear hear);
  bool IsAsking(net::M3NetCode code) const { return m_questions.contains(code); }
  void End();
  engine::CancelToken Running() const { return m_running.Token(); }  // for tasks that end with it

 private:
  struct Question {
    Body body;
    Hear hear;
    bool isDue = true;
  };
  engine::Task<> Run(net::M3NetCode code, engine::CancelToken running);

  std::map<net::M3NetCode, Question> m_questions;
  engine::CancelSource m_running;
};

}  // namespace activities
