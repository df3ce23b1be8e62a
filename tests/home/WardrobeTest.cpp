// What the player can wear, and what others see of it.
#include <gmock/gmock.h>

#include "activities/ActivityRecord.h"
#include "activities/merge/MergeFrameReward.h"
#include "analytics/ReportListener.h"
#include "app/MultipleLanguageManager.h"
#include "engine/input/Input.h"
#include "home/profile/HeadTables.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "home/profile/UICtrlSpecialHeadFramePreview.h"
#include "home/profile/UIItemCommonHead.h"
#include "home/profile/UIItemHeadSettingCell.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "home/UICtrlUserProperty.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "rewards/RewardManager.h"
#include "social/TeamManager.h"
#include "support/OverHome.h"
#include "support/Player.h"
#include "support/Server.h"
#include "support/WholeGame.h"
#include "support/Windows.h"
#include "trial/TrialSignIn.h"

namespace {

using namespace home;
using player::User;
using player::UserAvatarData;
using social::TeamManager;
using testing::ElementsAre;

// Works on the shared looks and prizes of the player. The tests go through the real wardrobe: open
// it, change tabs, tap a cell by the id of its look, and then see what is worn.
struct WardrobeTest : tests::Windows, tests::PlayerData {
  TeamManager& looks = TeamManager::Instance();
  UserAvatarData& given = UserAvatarData::Instance();

  WardrobeTest() { tests::LoadTables({"HeadIconTable", "HeadIconChooseTable", "RewardReplaceTable"}); }

  // In the wardrobe, whose tabs are "Heads", "Frames", "Badges" and "Names".
  static void Tap(int iconId) {
    // Click finds its target by name, so the wanted cell gets one of its own for the moment. It is
    // taken away again, or the next tap could hit this cell once more.
    for (auto* cell : UICtrlHeadSetting::UICtrl()->View()->GetNode().AllInChildren<UIItemHeadSettingCell>()) {
      if (cell->IconId() == iconId)
        return cell->GetNode().SetName("tapped"), Click("tapped"), cell->GetNode().SetName("cell");
    }
    // This marks the test as failed but doesn't stop it.
    ADD_FAILURE() << "the wardrobe doesn't show " << iconId;
  }
  static void Type(const char* text) {
    engine::Input::Feed({.kind = engine::WindowEvent::Kind::Text, .text = text});
    Step(2);
  }
  static void Open() {
    UICtrlHeadSetting::OpenUI({.from = "test"});
    Wait(0.6f);
  }
};

TEST_F(WardrobeTest, WhatIsChosenIsWornOnceItIsSaved) {
  Open();
  Tap(3);
  Click("Frames");
  Tap(10005);
  Click("Names");
  Tap(30102);
  // The taps only choose. Until the save button is clicked he wears what he wore before.
  EXPECT_EQ(looks.GetHeadId(), 0);
  Click("SaveBtn");
  EXPECT_EQ(looks.GetHeadId(), 3);
  EXPECT_EQ(looks.GetFrameId(), 10005);
  EXPECT_EQ(User::Instance().GetNameStyleId(30000), 30102);

  Wait(1);
  Open();
  Click("Names");
  Tap(30000);
  Click("SaveBtn");
  EXPECT_EQ(User::Instance().GetNameStyleId(30000), 30000);
  // The second visit changed just the name's style, so saving must keep the frame of the first
  // one.
  EXPECT_EQ(looks.GetFrameId(), 10005);
}

TEST_F(WardrobeTest, OneLookOfEachKindIsMarkedAlsoTheSecondTime) {
  // The second round finds out whether a mark from the first one was left behind, which would make
  // more than three.
  for (const int head : {3, 5}) {
    Open();
    Tap(head);
    const engine::Node& page = UICtrlHeadSetting::UICtrl()->View()->GetNode();
    const auto cells = page.AllInChildren<UIItemHeadSettingCell>(true);
    // The number of children serves as yes or no: an empty root means that the cell isn't marked.
    const auto marks = [](const UIItemHeadSettingCell* cell) { return cell->SelectRoot_tra->ChildCount(); };
    // One head, one frame and one name style.
    EXPECT_EQ(std::ranges::count_if(cells, marks), 3) << "he wears no badge";
    Click("SaveBtn");
    Wait(1);
  }
}

TEST_F(WardrobeTest, ThePictureOfAnAccountAsksToSignInFirst) {
  // Keeps the value of the first parameter of the login event, which says where the player was
  // asked from.
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
      if (event == "Facebook_Login_Click") told += parameters[0].second;
    }
    std::string told;
  } reports;
  const tests::Server server;
  app::TrialSignIn::Use("anna");
  Open();
  Tap(SocialPicture);
  EXPECT_EQ(reports.told, "profile");
  // Nobody has signed in yet, so the tap chose no picture.
  EXPECT_EQ(looks.GetHeadId(), 0);
  // The channel is set for the whole program and would otherwise stay for the tests that follow.
  app::SignInChannel::SetCurrent(nullptr);
}

TEST_F(WardrobeTest, WhatIsLockedSaysHowItIsEarned) {
  Open();
  Click("Frames");
  Tap(10009);
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "Win the last stage of The Great Voyage.");
  Tap(10006);
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "Comes with the Golden Ticket.");
  // A locked look can be tapped for its explanation, but not saved.
  EXPECT_FALSE(UICtrlHeadSetting::UICtrl()->View()->SaveBtn->interactable);
}

TEST_F(WardrobeTest, APrizeIsNewUntilItsTabIsLeft) {
  // Returns the id of what was really given, which needn't be the one asked for: a look he has
  // already is turned into coins.
  const auto give = [](int look) {
    return rewards::RewardManager::Instance().SendReward({{look, 1}}, "test").front().rewardId;
  };
  for (const int look : {10009, 20003}) {
    EXPECT_EQ(give(look), look);
    EXPECT_EQ(give(look), rewards::BoostProductId::Coin) << "he has it already";
  }
  EXPECT_TRUE(GameTable::HeadIconChooseTableAsset.LookupByIcon(10009)->IsUnlock());
  Open();
  EXPECT_EQ(TextOf("GreenPoint"), "1");
  Click("Frames");
  // Seeing the new frame doesn't make it old. Leaving the tab for another one, below, does.
  EXPECT_EQ(given.newFrameList.Count(), 1);
  Click("Badges");
  EXPECT_EQ(given.newFrameList.Count(), 0);
  // The same button puts the badge on and, with the badge already worn, takes it off, hence 20003
  // and then 0.
  for (const int worn : {20003, 0}) {
    Tap(20003);
    Wait(1);
    Click("GreenBtn");
    EXPECT_EQ(looks.GetAvatarBadge(), worn);
  }
}

TEST_F(WardrobeTest, ANameIsFilteredAsItIsTypedAndRefusedWhenItIsTooShort) {
  // Signs that aren't allowed fall out, and the spaces around them become one: "Tom & Ann" gives
  // "Tom Ann". Thirteen letters are cut to twelve. One space may stay at the end, because the next
  // word may follow, but a name can't begin with one.
  for (const auto& [typed, kept] :
       std::initializer_list<std::pair<const char*, const char*>>{{"Ab_ c!9", "Ab_ c9"},
                                                                  {"abcdefghijklm", "abcdefghijkl"},
                                                                  {" ", ""},
                                                                  {"Max  ", "Max "},
                                                                  {"Tom & Ann", "Tom Ann"},
                                                                  {"Zoë", "Zo"}}) {
    EXPECT_EQ(FilterPlayerName(typed), kept);
  }
  auto& language = app::MultipleLanguageManager::Instance().CurLanguage;
  // The letters allowed depend on the language. The long name has thirteen letters of two bytes
  // each, and twelve of them stay, so the limit counts letters and not bytes.
  language = app::LanguageEnum::ru;
  EXPECT_EQ(FilterPlayerName("Яна!"), "Яна");
  EXPECT_EQ(FilterPlayerName("Александровна"), "Александровн") << "twelve letters, whatever they weigh";
  // The language is shared with the rest of the program, and the texts compared below are English.
  language = app::LanguageEnum::en;
  Open();
  // Writes as a player would: open the field, empty it, type, and leave it, which ends the
  // editing.
  const auto write = [](const char* name) {
    Click("EditNameBtn");
    UICtrlHeadSetting::UICtrl()->View()->InputName_input->text = std::string();
    Type(name);
    UICtrlHeadSetting::UICtrl()->View()->InputName_input->Blur();
    Step(2);
  };
  write("Al");
  Click("SaveBtn");
  // Two letters are refused, and nothing of them is kept.
  EXPECT_EQ(User::Instance().PlayerName.Get(), "");
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "A name needs at least three letters.");
  write("M!aple ");
  // The filter alone would leave the space at the end, as with "Max " above. It is dropped once
  // the field is left.
  EXPECT_EQ(TextOf("PlayerName"), "Maple");
  Click("SaveBtn");
  EXPECT_EQ(looks.GetName(), "Maple");
}

TEST_F(WardrobeTest, TwoIdeographsAreAName) {
  // Neither letters nor bytes decide alone. "ab" and "王a" have two letters each, and just the
  // second will do; "abc" and "王" have three bytes each, and just the first will do.
  for (const auto& [name, isTooShort] : std::initializer_list<std::pair<const char*, bool>>{
           {"", true}, {"ab", true}, {"abc", false}, {"王", true}, {"王明", false}, {"王a", false}}) {
    EXPECT_EQ(TeamManager::IsNameUtf8ByteCountBelowMinimum(name), isTooShort) << name;
  }
}

TEST_F(WardrobeTest, AnEventShowsItsPrizesWhileItRuns) {
  constexpr int kPinata = 58;
  // A row made by hand, so the outcome doesn't depend on the table's own rows. Of its ids, "0" and
  // "x" name no event and are left out, which leaves 12 and 58.
  HeadIconChooseTableData row{
      .HeadIconId = 10011, .Type = HeadIconType::restrictedFrame, .ActivityId = "12|0|x|58"};
  EXPECT_THAT(row.GetActivityIds(), ElementsAre(12, kPinata));
  EXPECT_TRUE(row.IsVisible());
  // Without a start time the row was visible with no event running. With one, it needs an event.
  row.StartTime = "2026";
  EXPECT_FALSE(row.IsVisible());
  // One running event of the two is enough; 12 stays off.
  activities::ActivityRecord(kPinata).SetState(activities::ActivityState::ON);
  EXPECT_TRUE(row.IsVisible());

  const HeadIconChooseTableData royal{.HeadIconId = 30050, .Type = HeadIconType::SeasonNameStyle};
  user().SeasonActivitySvipState = true;
  // The cached switch belongs to a season. Giving it the number of the current one makes it count,
  // so that in the loop the switch alone decides.
  user().SeasonSvipPassSwitchCacheSeasonCount = user().SeasonActivityCount.Get();
  for (const bool isOn : {true, false}) {  // the royal ticket, in this season
    user().SeasonSvipPassSwitchCache = isOn;
    EXPECT_EQ(royal.IsUnlock(), isOn);
    EXPECT_EQ(royal.IsVisible(), isOn);
  }
}

TEST_F(WardrobeTest, OpponentsNeverShareARealHead) {
  auto& heads = GameTable::HeadIconTableAsset;
  // Two more heads than the table has, and the list that is drawn from must be rebuilt to know
  // them.
  for (int id : {31, 32}) heads.Add({.ID = id, .ImageName = "real"});
  heads.RefreshList();
  // A set, so a head drawn twice would leave one entry instead of two.
  std::set<int> drawn;
  bool isReal = false;
  for (int i = 0; i < 2; ++i) drawn.insert(heads.GetRandomIcon(true, false, isReal));
  EXPECT_THAT(drawn, ElementsAre(31, 32));
  // Asked this way, it draws from the ordinary heads below 24, although the two real ones are
  // still there.
  EXPECT_LT(heads.GetRandomIcon(true, true, isReal), 24);
  EXPECT_FALSE(isReal);
  EXPECT_EQ(heads.GetRandomIcon(false, false, isReal), 0);
}

TEST_F(WardrobeTest, AFrameThatIsNotThereIsTheUsualOne) {
  UIItemCommonHead* head = UIItemCommonHead::OpenUI(engine::Scene::Find("UIRoot/CanvasMain"));
  // No frame, 0, becomes 10001, or 10006 for a VIP. An id without a frame, like 10199, becomes
  // 10001 too.
  for (const auto& [asked, isVip, shown] : {std::tuple{10005, false, "HeadFrame10005"},
                                            {0, false, "HeadFrame10001"},
                                            {0, true, "HeadFrame10006"},
                                            {10199, false, "HeadFrame10001"}}) {
    head->SetFrameIcon(asked, isVip);
    // The same head is dressed four times, so each new frame has to replace the last one and not
    // lie on top of it.
    ASSERT_EQ(head->AttachRoot->ChildCount(), 1) << asked;
    EXPECT_EQ(head->AttachRoot->Child(0)->Name(), shown);
  }
  head->Recycle();
}

TEST_F(WardrobeTest, AFrameThatWasShownInGrayHasItsColoursForTheNextHead) {
  engine::Node* page = engine::Scene::Find("UIRoot/CanvasMain");
  // The first round dyes the images gray and gives the head back; the second takes a head again
  // and expects no material on them. So the check counts in the second round alone.
  for (const bool isNext : {false, true}) {
    UIItemCommonHead* head = UIItemCommonHead::OpenUI(page);
    head->SetFrameIcon(10005, false);
    const auto images = head->GetNode().AllInChildren<engine::Image>(true);
    ASSERT_FALSE(images.empty());
    for (auto* image : images) {
      EXPECT_FALSE(isNext && image->material) << image->GetNode().Name();
      image->material = std::make_shared<const engine::Material>("Gray");
    }
    head->Recycle();
  }
}

TEST_F(WardrobeTest, APrizeThatIsPresentedFliesToItsPlaceAndTellsOnce) {
  int ended = 0;
  const auto present = [&](engine::Node* target) {
    UICtrlSpecialHeadFramePreview::OpenUI({.previewResId = 10011, .previewTarget = target}, [&] { ++ended; });
    Wait(0.6f);
    Click("ContinueButton");
  };
  // With no target there is nowhere to fly to, and the end is told soon after the click.
  present(nullptr);
  Wait(0.5f);
  EXPECT_EQ(ended, 1);
  present(engine::Node::Create("Slot", engine::Scene::Find("UIRoot/CanvasMain")));
  EXPECT_TRUE(UICtrlSpecialHeadFramePreview::IsTweening());
  // Back is ignored during the flight. It neither cuts it short nor tells the end early, and once
  // landed the count rises by exactly one.
  PressBack();
  EXPECT_EQ(ended, 1);
  Wait(1.2f);
  EXPECT_EQ(ended, 2);
}

struct LookRewardTest : tests::WholeGame {
  LookRewardTest() : WholeGame(true, 60) {}
};

TEST_F(LookRewardTest, ATapPutsItOnAndItFliesToHisHead) {
  social::TeamManager& looks = social::TeamManager::Instance();
  // Something other than the prize has to be worn first, or putting on 10011 would change nothing
  // that could be seen.
  looks.SetHead(looks.GetHeadId(), 10063);  // one that other prizes leave on
  tests::LeaveAllWindows();
  activities::UICtrlMergeFrameReward::OpenUI({.frameId = 10011});
  tests::Windows::Wait(1);
  // Opening the page isn't enough to change the frame.
  EXPECT_EQ(looks.GetFrameId(), 10063);
  tests::Windows::Click("EquipBtn");
  // Worn at once, before the flight ends: the window is still there 0.3 s later and gone after
  // another second.
  EXPECT_EQ(looks.GetFrameId(), 10011);
  tests::Windows::Wait(0.3f);
  EXPECT_TRUE(activities::UICtrlMergeFrameReward::UICtrl()) << "it is on its way";
  tests::Windows::Wait(1);
  EXPECT_FALSE(activities::UICtrlMergeFrameReward::UICtrl());
}

TEST_F(LookRewardTest, HisHeadIsBackInItsPlaceHoweverThePageEnds) {
  tests::LeaveAllWindows();
  activities::UICtrlMergeFrameReward::OpenUI({.frameId = 10011});
  tests::Windows::Wait(1);
  tests::Windows::Click("EquipBtn");
  // A reference that can tell when its canvas is gone, since closing the windows may take the head
  // along.
  const engine::Ref head =
      home::UICtrlTab::HomePageCtrl()->UserProperty()->View()->HeadRoot->Get<engine::Canvas>();
  // During the flight the head has a sorting of its own.
  EXPECT_TRUE(head->overrideSorting);
  ui::GUIManager::Instance().CloseAllUI();  // another phone's news
  tests::Windows::Wait(1);
  // Either the head went with its page, or its sorting is back to normal. Closing in the middle of
  // the flight mustn't leave it raised.
  EXPECT_FALSE(head && head->overrideSorting);
}

}  // namespace
