/*
 * Fills the cells of the kinds that every team has: texts, notices, requests for lives, gifts and
 * milestones. A kind's Shows claims a message, and its OnMessage sets all parts of the cell anew,
 * because the same cell may have shown another message before. The tap handlers keep no message of
 * their own but ask Message() for the one at the cell's index at that moment. What they hand on to
 * TeamChat, TeamHelp or TeamShares is a copy, for the message itself lies in ChatKinds::Shown,
 * which a refresh of the chat replaces.
 */
#include "social/teams/chat/ChatItems.h"

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "events/levelstreak/LevelStreakManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamHelp.h"
#include "social/teams/TeamShares.h"
#include "social/WordFilter.h"

namespace social {
namespace {

constexpr int kCoins = 11;  // of the catalogue

}  // namespace

// ---------------------------------------------------------------- texts

bool UICtrlTeamChatDialog::Shows(const M3ChatInfo& message) {
  return message.Is(M3MessageType::Clan_Msg) || message.payload.name == RichMessagePayload::CardThanks;
}

void UICtrlTeamChatDialog::RegisterEvent() {
  AddUIClickEvent(uiview->AgainBtn, [this] {
    if (const M3ChatInfo* message = Message())
      TeamChat::Instance().SendAgain(std::string(message->message_id));
  });
}

void UICtrlTeamChatDialog::OnMessage(const M3ChatInfo& message) {
  constexpr float kAroundText = 98, kLeast = 150;
  const RichMessagePayload& thanks = message.payload;
  const std::string thanking = thanks.text_id > 0 ? config::GameTable::GetStr(thanks.text_id) : "";
  // Thanks need both the game's sentence and a name to put into it. If either is missing, the
  // message's content is shown, with markup off, so that tags which a member types stay plain
  // letters.
  const bool isThanks = !thanking.empty() && !thanks.target_user_name.empty();
  auto& text = *uiview->DialogContent_txt;
  text.richText = isThanks;  // the game's own text runs as its language does
  text.SetString(isThanks ? engine::FormatText(thanking, WordFilter::WithoutMarkup(thanks.target_user_name))
                          : message.content);
  uiview->AgainBtn.SetActive(message.is_unsent);
  uiview->Time_txt.SetActive(!message.is_unsent);  // it says so there
  // Measured after SetString, as the height hangs on the text: one 120 high gives 120 + 98 = 218,
  // one 40 high stays at the least, 150.
  SetHeight(std::max(kLeast, text.PreferredSize(text.Rectangle().Size().x).y + kAroundText));
}

bool UICtrlTeamChatSystemDialog::Shows(const M3ChatInfo& message) {
  const bool isNotice = message.Is(M3MessageType::System_Notice) || message.Is(M3MessageType::Tip);
  return isNotice && message.system_notice_type != "demote";  // nobody reads that with pleasure
}

void UICtrlTeamChatSystemDialog::OnMessage(const M3ChatInfo& message) {
  constexpr int kJoined = 917390, kLeft = 917391, kRemoved = 917392, kPromoted = 917393;
  const std::string& what = message.system_notice_type;
  // A type that isn't named here, or an empty one, reads as joined.
  const int text = what == "leave"     ? kLeft
                   : what == "kick"    ? kRemoved
                   : what == "promote" ? kPromoted
                                       : kJoined;
  const std::string& name = message.system_notice_args.user_name;
  uiview->Title_txt->SetStringFormat(text,
                                     WordFilter::WithoutMarkup(name.empty() ? message.user_name : name));
}

// ---------------------------------------------------------------- lives

void UICtrlTeamDialogRequireLives::RegisterEvent() {
  AddUIClickEvent(uiview->HelpBtn_btn, [this] {
    if (const M3ChatInfo* message = Message()) TeamHelp::Instance().HelpLives(M3ChatInfo(*message));
  });
}

void UICtrlTeamDialogRequireLives::OnMessage(const M3ChatInfo& message) {
  // At least 1, because the progress is divided by it: with a max_num of 0 the label says "0/1"
  // and the bar stays empty.
  const int given = int(message.user_id_helped.size()), wanted = std::max(1, message.max_num);
  const bool canHelp = TeamHelp::Instance().CanHelp(message);
  uiview->HelpBtn_btn.SetActive(canHelp);
  // Gray stands in for the green button on requests of others; the player's own doesn't get it.
  uiview->GrayBtn_obj.SetActive(!canHelp && !message.IsOwn());
  // As floats, or the bar would stay empty until the end: 2 of 5 gives 0.4, in whole numbers 0.
  uiview->ProgressFill_bar->SetValueByTween(float(given) / float(wanted), false);
  uiview->ProgressCount_txt->SetString(std::to_string(given) + "/" + std::to_string(wanted));
}

// ---------------------------------------------------------------- gifts

bool UICtrlTeamDialogShare::Shows(const M3ChatInfo& message) {
  return message.IsGift() && TeamShares::IsSeasonPassShareType(message.share_type);
}

void UICtrlTeamDialogShare::RegisterEvent() {
  AddUIClickEvent(uiview->ClaimBtn_btn, [this] {
    const M3ChatInfo* message = Message();
    // Comes before the report, so a tap that fails the check is neither counted nor claims
    // anything.
    if (!message || !CheckTeamConnection()) return;
    analytics::Report("Team_Banner_Like_Click", {{"message_type", "season"}});
    TeamShares::Instance().ClaimUNShare(M3ChatInfo(*message));
  });
}

void UICtrlTeamDialogShare::OnMessage(const M3ChatInfo& message) {
  constexpr int kGiftText = 917360, kTakenText = 917361, kOwnText = 917366;
  const bool canClaim = TeamShares::Instance().CanClaim(message);
  const int coins = TeamShares::GetSeasonShareCoinNum(message.share_type);
  uiview->Coin_txt_simple->SetString("+" + std::to_string(coins));
  // An own gift has one text while num is below 1 and another, with the number, from 1 on. The
  // others read how many coins it brings.
  if (message.IsOwn() && message.num < 1) {
    uiview->GiftTitle_txt->SetString(kOwnText);
  } else if (message.IsOwn()) {
    uiview->GiftTitle_txt->SetStringFormat(kTakenText, message.num);
  } else {
    uiview->GiftTitle_txt->SetStringFormat(kGiftText, coins);
  }
  uiview->ClaimBtn_btn.SetActive(canClaim);
  uiview->GrayBtn_obj.SetActive(!canClaim && !message.IsOwn());
}

// ---------------------------------------------------------------- milestones

bool UICtrlTeamDialogMilestone::Shows(const M3ChatInfo& message) {
  // The mode is asked with each call, so after a switch the next refresh of the chat leaves
  // milestones out or brings them back.
  return message.IsMilestone() && !M3UnChatInfo::Instance().chat_only_mode;
}

static const char* GetMilestoneType(const M3ChatInfo& message) {
  const std::string& name = message.payload.name;
  // Expects a message that Shows has accepted: a name that is neither of the two is reported as
  // "trophy_room".
  return name == RichMessagePayload::Streak     ? "streak"
         : name == RichMessagePayload::MaxLevel ? "level_1000"
                                                : "trophy_room";
}

void UICtrlTeamDialogMilestone::OnSeen(const M3ChatInfo& message) {
  analytics::Report("Team_Milestone_Banner_Show", {{"page_from", GetMilestoneType(message)}});
}

void UICtrlTeamDialogMilestone::RegisterEvent() {
  AddUIClickEvent(uiview->LikeBtn_btn, [this] {
    constexpr int kLimitText = 24663, kCoinsForLike = 2;
    const M3ChatInfo* message = Message();
    if (!message || !CheckTeamConnection()) return;
    // Taken before Like, so that the coins start where the button was at the tap, whatever a
    // refresh does to the cell meanwhile.
    const engine::Vec3 from = uiview->LikeBtn_btn->GetNode().Position();
    // Reported before Like has decided, so refused likes count as taps too.
    analytics::Report("Team_Banner_Like_Click", {{"message_type", GetMilestoneType(*message)}});
    if (TeamChat::Instance().Like(std::string(message->message_id))) {
      rewards::SimpleRewardManager::Instance().PlayRewardEff({.items = {{{kCoins, kCoinsForLike}, from}}});
    } else {
      TellTeamPlayer(kLimitText);
    }
  });
}

void UICtrlTeamDialogMilestone::OnMessage(const M3ChatInfo& message) {
  constexpr int kStreakText = 23940, kMaxLevelText = 23951, kAchievementText = 23952;
  const RichMessagePayload& payload = message.payload;
  // The same cases as in GetMilestoneType. A further name ends up with the text for achievements
  // here and as "trophy_room" there, so both change together.
  if (payload.name == RichMessagePayload::Streak) {
    uiview->MessageText_txt->SetStringFormat(kStreakText, payload.params.streak_num);
    core::Utils::SetSprite(uiview->Picture,
                           events::LevelStreakManager::GetStreakBadgeSpriteName(payload.params.streak_num));
  } else if (payload.name == RichMessagePayload::MaxLevel) {
    uiview->MessageText_txt->SetStringFormat(kMaxLevelText, payload.params.max_level);
    core::Utils::SetSprite(uiview->Picture, "ui_large_trophy");
  } else {
    uiview->MessageText_txt->SetString(kAchievementText);
    core::Utils::SetSprite(uiview->Picture, "ui_large_star");
  }
  // One of the two parts below is shown, not both: the button if the player may like and hasn't
  // yet, else the mark. His own milestone therefore has the mark from the start, beside the number
  // of likes.
  const bool mayLike = !message.IsOwn() && payload.interaction.enabled;
  uiview->LikeBtn_btn.SetActive(mayLike && !message.is_liked);
  uiview->AlreadyLikedObj.SetActive(!mayLike || message.is_liked);
  uiview->LikesCount_txt->SetString(std::to_string(message.likes_count));
}

}  // namespace social
