// The windows that every part of the game uses.
#include <gmock/gmock.h>

#include "support/Windows.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonQuit.h"
#include "ui/popups/UICtrlCommonSaveDialog.h"
#include "ui/popups/UICtrlCommonToast.h"
#include "ui/popups/UICtrlProgressHUD.h"

namespace {

using namespace ui;

struct PopupsTest : tests::Windows {
  std::string answer;
  // Callbacks append to one string, so a test sees their order and a second call too: two calls
  // would read "yesyes". They hold the fixture and must not outlive it.
  std::function<void()> Answer(std::string text) {
    return [this, text = std::move(text)] { answer += text; };
  }
};

TEST_F(PopupsTest, AQuestionIsAnsweredOnce) {
  struct Case {
    const char* button;  // empty: the back key
    const char* answer;
  };
  // Each way out calls one action and no other. The back key counts as no, while the close button
  // calls neither yes nor no but passes on how the window was closed.
  for (const Case& c :
       {Case{"Yes_Btn", "yes"}, Case{"No_Btn", "no"}, Case{"Close_Btn", "closebutton"}, Case{"", "no"}}) {
    SCOPED_TRACE(c.answer);
    answer.clear();
    UICtrlCommonConfirmTip::OpenUI({.Title = 20657,
                                    .ContentStr = "Shall we?",
                                    .YesAction = Answer("yes"),
                                    .NoAction = Answer("no"),
                                    .CloseActiion = [this](std::string how) { answer += how; }});
    EXPECT_EQ(TextOf("Tip_Text_simple"), "Shall we?");
    EXPECT_EQ(TextOf("Yes_Btn"), "Yes");
    // The single button belongs to the form without a No button, so it must stay hidden here.
    EXPECT_FALSE(IsShown("SingleYes_Btn"));

    PressBack();  // while it pops in, nothing is chosen by mistake
    EXPECT_EQ(answer, "");
    Wait(0.5f);
    // An empty name has a zero as its first character, which selects the back key.
    c.button[0] ? Click(c.button) : PressBack();
    EXPECT_EQ(answer, c.answer);
    EXPECT_EQ(UICtrlCommonConfirmTip::UICtrl(), nullptr);
  }
}

TEST_F(PopupsTest, AMessageHasOneButton) {
  // With the No button hidden, SingleYes_Btn takes the place of Yes_Btn. Content is the number of
  // a text, where the test above passes the text itself in ContentStr.
  auto* open = UICtrlCommonConfirmTip::OpenUI(
      {.Content = 10083, .IsHideNoBtn = true, .DisableBlackBackClose = true, .YesAction = Answer("yes")});
  Wait(0.5f);
  EXPECT_FALSE(IsShown("No_Btn"));
  EXPECT_EQ(TextOf("Tip_Text_simple"), "Keep playing and your progress stays safe!");
  // Clicks the backdrop itself, which must leave the window open because DisableBlackBackClose is
  // set.
  open->View()->BlackBack_Btn->Click();
  EXPECT_TRUE(open->IsActive());
  Click("SingleYes_Btn");
  EXPECT_EQ(answer, "yes");
}

TEST_F(PopupsTest, LeavingAPageIsTheButtonNamedNo) {
  UICtrlCommonQuit::OpenUI({.DescStrId = 21721, .RemainNum = "25", .YesAction = Answer("left")});
  Wait(0.5f);
  EXPECT_EQ(TextOf("TicketRemain_Text_simple"), "25");
  // YesAction hangs on No_Btn in this window, so whoever changes the buttons must not pair them by
  // name.
  Click("No_Btn");
  EXPECT_EQ(answer, "left");
}

TEST_F(PopupsTest, WhatWouldBeLostGathersInTheMiddle) {
  CommonSaveDialogUIData dialog;
  dialog.SlotCount = 3;
  std::vector<float> places;
  // Keeps a reference to places, which therefore has to live as long as the window may draw its
  // slots.
  dialog.CustomSlotRenderer = [&](int, engine::Node& slot, engine::Ref<GUIButton>) {
    places.push_back(engine::RectTransform::Of(slot)->GetAnchoredPosition().x);
  };
  dialog.CustomSlotCleanup = Answer("cleaned ");
  dialog.OnConfirm = Answer("left"), dialog.OnCancel = Answer("stayed "), dialog.OnClose = Answer("closed");
  UICtrlCommonSaveDialog::OpenUI(dialog);
  // The slots were placed within OpenUI, before any time passed. They stand 140 apart around 136,
  // the place of the middle one.
  EXPECT_THAT(places, testing::ElementsAre(-4, 136, 276));
  EXPECT_FALSE(IsShown("Slot4"));
  Wait(0.5f);
  Click("StayBtn");
  // The order matters: the slots are cleaned up first, then the choice is reported, and the
  // closing comes last.
  EXPECT_EQ(answer, "cleaned stayed closed");
}

TEST_F(PopupsTest, RewardsThatWouldBeLostAreShown) {
  static std::vector<int> shown;
  UICtrlCommonSaveDialog::MakeRewardItem = [](const SaveDialogReward& reward, engine::Node&) -> UIItemBase* {
    // Packs both numbers into one: {8, 2} becomes 82, and {7} becomes 71 because Count is 1 when
    // left out.
    shown.push_back(reward.RewardId * 10 + reward.Count);
    return nullptr;
  };
  UICtrlCommonSaveDialog::OpenUI(
      {.DescStringId = 10083, .OnConfirm = Answer("left"), .Rewards = {{7}, {8, 2}}});
  EXPECT_THAT(shown, testing::ElementsAre(71, 82));
  EXPECT_EQ(TextOf("DescText_simple"), "Keep playing and your progress stays safe!");
  EXPECT_TRUE(IsShown("Slot2"));
  EXPECT_FALSE(IsShown("Slot3"));
  Wait(0.5f);
  Click("LeaveBtn");
  EXPECT_EQ(answer, "left");
  // The hook is static and would go on serving the tests that follow, so it is taken away again.
  UICtrlCommonSaveDialog::MakeRewardItem = nullptr;
}

TEST_F(PopupsTest, AToastGoesByItselfAndCanComeAgain) {
  UICtrlCommonToast::OpenUI("The board is full");
  Wait(1);
  // A toast asked for while another is on show is dropped, not queued: the first text stays and
  // nothing follows it.
  UICtrlCommonToast::OpenUI("Never seen");
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "The board is full");
  Wait(1.8f);
  EXPECT_FALSE(IsShown("CommonText_txt_simple"));
  UICtrlCommonToast::OpenUI("Again");
  EXPECT_EQ(TextOf("CommonText_txt_simple"), "Again");
}

TEST_F(PopupsTest, TheBusySignTurnsWhereItIsToldTo) {
  auto* hud = UICtrlProgressHUD::OpenUI();
  EXPECT_TRUE(UICtrlProgressHUD::IsOpenProgressHUD);
  engine::Node* target = engine::Node::Create("Target");
  hud->SetLoadingTarget(engine::Node::Create("EarlierTarget"));
  // Moves the sign straight from one target to another, without a reset in between.
  hud->SetLoadingTarget(target);
  EXPECT_NE(target->Find("Circle_Obj"), nullptr);
  hud->ResetLoadingTarget();
  EXPECT_TRUE(IsShown("Circle_Obj"));
  hud->SetLoadingTarget(target);
  // Closing has to fetch the sign back from the target, which belongs to somebody else and lives
  // on.
  UICtrlProgressHUD::CloseUI();
  EXPECT_EQ(target->Find("Circle_Obj"), nullptr);
  EXPECT_FALSE(UICtrlProgressHUD::IsOpenProgressHUD);
  // Opened again while the closed one is still leaving. When that one is finally gone, it must not
  // clear the flag of its successor.
  UICtrlProgressHUD::OpenUI();
  Wait(0.5f);  // the first one has left the screen meanwhile
  EXPECT_TRUE(UICtrlProgressHUD::IsOpenProgressHUD);
}

}  // namespace
