#include "home/tabs/TabSigns.h"

#include "home/tabs/TabNews.h"

namespace home {
namespace {

using enum TabSign::Kind;

// What the player can take comes before what others ask for.
TabSign TeamSign() {
  constexpr int kMostFreeLives = 10;
  const TabNews::Team team = TabNews::Current().GetTeam();
  if (!team.IsOpen) return {};
  if (!team.IsMember) return {Warning};
  const bool mayAskForLives = team.RequestRemainTime <= 0 && team.FreeLifeCount <= kMostFreeLives;
  const int green = int(mayAskForLives) + team.SeasonShareRewardCount + int(CardNews::Current().CanAskTeam());
  const int red = team.HelpLiveCount + team.NewChatMessageCount;
  if (green > 0) return {Green, green};
  return red > 0 ? TabSign{Red, red} : TabSign{};
}

TabSign RankSign() {
  const TabNews::Ranks ranks = TabNews::Current().GetRanks();
  TabSign sign;
  if (ranks.NeedShowGreenPoint) {
    sign = {Green, 1};
  } else if (ranks.NeedShowRedPoint) {
    sign = {Red};
  }
  sign.isHighlighted = ranks.NeedShowHighLightTip;
  return sign;
}

}  // namespace

TabSign SignOf(EnTabTag tag) {
  switch (tag) {
    case EnTabTag::enTeam:
      return TeamSign();
    case EnTabTag::enLeaderBoard:
      return RankSign();
    case EnTabTag::enCollection:
      return {.kind = CardNews::Current().HasRedPoint() ? Red : None,
              .clock = CardNews::Current().BigHourRemainTime()};
    default:
      return {};
  }
}

}  // namespace home
