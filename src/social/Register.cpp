#include "account/LinkedAccountsData.h"
#include "config/TableFormat.h"
#include "core/Answers.h"
#include "events/season/SeasonActivityManager.h"
#include "home/profile/ProfileServices.h"
#include "social/WordFilter.h"

namespace social {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BadWordTable", GameTable::BadWordTableAsset);
});

namespace {

struct ForProfile : home::ProfileServices {
  std::string GetFacebookHeadUrl() override {
    return account::LinkedAccountsData::Instance().GetChannelHeadUrl(account::LoginChannelType::facebook);
  }
  std::optional<bool> IsSeasonSvipFeatureOn() override {
    return events::SeasonActivityManager::Instance().IsSvipOn();
  }
  int SvipAvatarFrameId() override { return events::SeasonActivityManager::SvipAvatarFrameId(); }
  bool IsForbiddenName(const std::string& name) override { return WordFilter::IsForbiddenName(name); }
};

}  // namespace

const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForProfile>(); });

}  // namespace social
