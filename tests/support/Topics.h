#pragma once
// Remote settings as a server would send them, as long as this object is there:
//
//   tests::Topics topics(R"({"poster-9q8mp40hk": {"coins_buff_effect": "45|200"}})");
#include "config/posters/PosterBase.h"

namespace tests {

class Topics : public config::RemoteTopics {
 public:
  explicit Topics(const std::string& json) : m_topics(engine::Json::Parse(json)) {
    config::RemoteTopics::SetCurrent(this);
  }
  ~Topics() override { config::RemoteTopics::SetCurrent(nullptr); }
  const engine::Json* GetTopic(std::string_view name) override { return m_topics.Find(name); }

 private:
  const engine::Json m_topics;
};

}  // namespace tests
