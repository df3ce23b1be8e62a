#pragma once
// Who wants to watch a film has one at once, and comes to its end:
//
//   struct AddFiveTest : tests::LevelWindows { tests::AdvertFilms films; };
//   films.areWatched = false;                         // from now on he closes them before that
//
// Remote settings that the test has brought before hold as well.
#include "adverts/AdMediation.h"
#include "config/posters/PosterBase.h"

namespace tests {

class AdvertFilms : adverts::NoAdMediation, config::RemoteTopics {
 public:
  AdvertFilms();
  ~AdvertFilms() override;
  bool areWatched = true;
  std::function<void()> meanwhile = [] {};  // what happens behind them

 private:
  using ADTypeEnum = adverts::ADTypeEnum;
  void Initialize(const std::vector<std::string>&, std::function<void()> then) override { then(); }
  void Load(ADTypeEnum type, const std::string& unit) override;
  bool IsReady(ADTypeEnum, const std::string&) override { return true; }
  void Show(ADTypeEnum type, const std::string& unit, const std::string&) override;
  const engine::Json* GetTopic(std::string_view name) override;

  config::RemoteTopics& m_others = config::RemoteTopics::Current();
};

}  // namespace tests
