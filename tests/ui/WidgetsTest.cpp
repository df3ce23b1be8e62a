// What windows are made of.
#include <gmock/gmock.h>

#include "app/MultipleLanguageManager.h"
#include "config/GameTable.h"
#include "core/effects/GrayEffect.h"
#include "engine/content/Template.h"
#include "engine/loop/Stall.h"
#include "engine/window/Window.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/User.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/core/UIEvents.h"
#include "ui/core/WindowList.h"
#include "ui/effects/TextReveals.h"
#include "ui/popups/CommonAnimationManager.h"
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"
#include "ui/widgets/Controller.h"
#include "ui/widgets/ImageAdapters.h"
#include "ui/widgets/progress/CommonActivityClock.h"
#include "ui/widgets/progress/GUISimpleProgressBar.h"
#include "ui/widgets/progress/GUIUnevenProgressBar.h"
#include "ui/widgets/SafeAreaAdapters.h"
#include "ui/widgets/text/TextHelpers.h"
#include "ui/widgets/text/TextPlaces.h"
#include "ui/widgets/text/UIEffectAutoDisableOnScale.h"
#include "ui/widgets/UIItemSelfInfo.h"
#include "ui/widgets/UIStateHandle.h"

namespace {

using engine::Content;
using engine::Node;
using namespace ui;

// The templates write a state as its number, so the order counts: Waiting is 1, which is what
// "state": 1 means further down.
enum class PassState { Locked, Waiting, Claimed };
// A component is registered under a plain name, so the template class gets a concrete type for
// PassState here.
class PassStateHandle : public UIStateHandle<PassState> {};

// Every test builds its widgets from a piece of JSON, below the same canvas the windows use, and
// then looks at nodes and components as the game would. Components set themselves up during Make,
// so several tests read the outcome without a single Step.
struct WidgetsTest : tests::Windows {
  Node* canvas = engine::Scene::Find("UIRoot/CanvasMain");
  // Each call stores its JSON under the same name, "Piece", and loads it straight away. A test may
  // call it several times with different JSON; nodes made earlier stay as they are. The folder
  // belongs to the key that is stored, not to the name that is loaded.
  Node* Make(const char* json) {
    Content::AddBuiltIn("templates/Piece", json);
    return engine::Load<engine::Template>("Piece")->Instantiate(canvas);
  }
  static float Width(Node* node) { return engine::RectTransform::Of(*node)->Size().x; }
};

TEST_F(WidgetsTest, AnUnevenBarShowsItsFirstStepAndItsLast) {
  Node* node = Make(R"({ "components": { "RectTransform": {}, "GUIUnevenProgressBar": {
      "FillL_rect": "Fill", "MinProWidth": 20, "MaxProWidth": 400, "EndOffsetWidth": 10,
      "UnevenInfos": [ { "MinProWidth": 20, "MaxProWidth": 100 }, { "MinProWidth": 130, "MaxProWidth": 300 } ] } },
    "children": [ { "name": "Fill", "components": { "RectTransform": {} } } ] })");
  auto* bar = node->Get<GUIUnevenProgressBar>();
  Node* fill = node->Find("Fill");
  // Short of the goal a step is worth (400 - 10) * count / 10: one gives 39, nine give 351. The
  // end offset keeps that last gap visible until the goal is reached, when the bar jumps to 400.
  // More than the goal stays at 400, and nothing at all is 0 and not MinProWidth.
  for (const auto& [count, width] : {std::pair{0, 0}, {1, 39}, {9, 351}, {10, 400}, {12, 400}}) {
    bar->ShowPercentDirectly(count, 10);
    EXPECT_FLOAT_EQ(Width(fill), float(width)) << count;
  }
  // The goals 4 and 8 end at the widths 100 and 300. Between them the bar grows from the end of
  // the part before: 5 is a quarter of the way, 100 + 200 / 4 = 150. Counted from the second
  // part's own minimum of 130 it would be 172.5. Past the last goal it stays at 300.
  for (const auto& [count, width] : {std::pair{0, 0}, {4, 100}, {5, 150}, {8, 300}, {9, 300}}) {
    bar->ShowMultiUnevenPercentDirectly(count, {4, 8});
    EXPECT_FLOAT_EQ(Width(fill), float(width)) << count;
  }

  // Three laps: to the end, once around, and five steps on.
  int ended = 0;
  bar->ShowPercentDirectly(3, 10);
  bar->SetMoveType(GUIUnevenProgressBar::ChangingType::Linear).SetMoveRate(7);
  // 25 of 10 over three laps leaves the bar at five of ten, and the callback comes once for the
  // whole way, however many laps there are.
  bar->ShowPercentMove(25, 10, 3, [&] { ++ended; });
  Wait(1);
  EXPECT_EQ(ended, 1);
  const float moved = Width(fill);
  bar->ShowPercentDirectly(5, 10);
  // Compared with a bar set directly to five of ten, so both ways of getting there must agree on
  // the end offset, too.
  EXPECT_FLOAT_EQ(moved, Width(fill));
  // This overload takes laps instead of counts and calls back for each one begun: 2.5 gives three
  // calls, from 1 to 4. Its half lap is half of the full 400, so 200, without the end offset that
  // makes five of ten 195 above.
  bar->ShowPercentMove(2.5f, [&] { ++ended; });
  Wait(1);
  EXPECT_EQ(ended, 4);
  EXPECT_FLOAT_EQ(Width(fill), 200);
}

TEST_F(WidgetsTest, ASimpleBarMovesUpAndTellsWhenItIsThere) {
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [200, 20] },
      "GUISimpleProgressBar": { "Bar": "Fill", "speed": 1 } },
    "children": [ { "name": "Fill", "components": { "RectTransform": {} } } ] })");
  auto* bar = node->Get<GUISimpleProgressBar>();
  int arrived = 0;
  bar->Set(0.5f);
  // At speed 1 a quarter of the bar takes a quarter of a second: not there after 0.1, but there
  // after 0.4 in all. Three quarters of 200 are the 150 checked below.
  bar->Move(0.75f, [&] { ++arrived; }).Start();
  Wait(0.1f);
  EXPECT_EQ(arrived, 0);
  Wait(0.3f);
  EXPECT_EQ(arrived, 1);
  EXPECT_FLOAT_EQ(Width(node->Find("Fill")), 150);
  bar->Move(1, [&] { ++arrived; }).Start();
  // A move that is stopped never arrives, so its callback must stay silent however long one waits
  // afterwards.
  bar->StopMove();
  Wait(1);
  EXPECT_EQ(arrived, 1);
}

TEST_F(WidgetsTest, AClockCatchesUpOnAPhonesSleep) {
  auto* clock = GUIManager::Instance().AddUIItem<CommonActivityClock>(canvas);
  int ended = 0;
  // Ten seconds short of two hours: the first hour of sleep leaves 3590 seconds, the second more
  // than uses them up.
  clock->InitTime(7190, [&] { ++ended; });
  const auto showsAfter = [&](double slept) {
    engine::PassAsleep(slept);
    // The clock goes by real time, so frames are stepped until that has moved on, and 1.1 seconds
    // are enough for the shown second to change at least once.
    const double until = engine::Time::Real() + 1.1;
    while (engine::Time::Real() < until) Step();
    return *clock->TimeTxtProSimple->text;
  };
  // 3590 seconds are 59:50, and about one more has gone by since. Only the tens are compared,
  // which leaves a slow machine some seconds to spare.
  EXPECT_THAT(showsAfter(3600), testing::StartsWith("59:4"));
  EXPECT_EQ(ended, 0);
  EXPECT_EQ(showsAfter(3600), "Finished");
  EXPECT_EQ(ended, 1);
}

TEST_F(WidgetsTest, AClockCountsRealTimeAndEndsOnce) {
  auto* clock = GUIManager::Instance().AddUIItem<CommonActivityClock>(canvas);
  ASSERT_TRUE(clock && clock->TimeTxtProSimple);
  const auto shown = [&] { return *clock->TimeTxtProSimple->text; };
  int ended = 0;
  // No time left ends the clock within the call itself: text and callback are checked before any
  // frame has run.
  clock->InitTime(0, [&] { ++ended; });
  EXPECT_EQ(shown(), "Finished");
  EXPECT_EQ(ended, 1);
  // Parts of a second are rounded up, so 59.2 shows a full minute and the clock doesn't read zero
  // while there is still time.
  clock->InitTime(59.2, [&] { ++ended; });
  EXPECT_EQ(shown(), "01:00");
  clock->SetTimeFormat(ClockTimeFormat::FullHms);
  // 90061 = 25 * 3600 + 60 + 1. In this format the hours run on past 24 and don't turn into days.
  clock->RefreshTime(90061);
  EXPECT_EQ(shown(), "25:01:01");
  // RefreshTime changes only the time that is left. The callback given to InitTime stays and is
  // the one that raises the count to 2 below.
  clock->RefreshTime(0.001);
  const double until = engine::Time::Real() + 0.01;
  while (engine::Time::Real() < until) Step();
  // The loop may stop after a frame that began before the time was up; one more frame surely
  // begins after it.
  Step();
  EXPECT_EQ(shown(), "Finished");
  EXPECT_EQ(ended, 2);

  // The layout moves the background of a clock that will be used again. Recycle has to put it
  // back, or the next owner would find it in the corner where the last one wanted it.
  const engine::Vec3 place = clock->ClockBg_tra->LocalPosition();
  Node* corner = Node::Create("Corner", canvas);
  corner->SetLocalPosition({200, 300, 0});
  clock->UpdateClockLayout(corner, 2, nullptr, 1);
  EXPECT_EQ(clock->ClockBg_tra->Position(), corner->Position());
  clock->Recycle();
  EXPECT_EQ(clock->ClockBg_tra->LocalPosition(), place);
}

struct UIViewEvent : UIViewBase {};
// The smallest window with a clock: it asks for one when it is shown, and the using-declaration
// makes m_clock public so the test can get at it.
class UICtrlEventForTests : public UICtrlBase<UICtrlEventForTests, UIViewEvent, UICtrlBaseClock> {
 public:
  void OnShow() override { InitCommonClock(&uiview->GetNode(), 60, "CommonActivityClock"); }
  using UICtrlBaseClock::m_clock;
};

TEST_F(WidgetsTest, AWindowsClockLiesAboveItAndGoesBackToItsPool) {
  WindowList::All().Add<UICtrlEventForTests>();
  auto* window = GUIManager::Instance().OpenUI<UICtrlEventForTests>();
  // Kept in a variable of its own, because the window and its member are gone by the time the
  // clock is looked at again.
  auto clock = window->m_clock;
  ASSERT_TRUE(clock);
  // One above the window's own canvas, so the clock is drawn over it but not over windows that lie
  // further up.
  EXPECT_EQ(clock->GetNode().Get<engine::Canvas>()->sortingOrder, window->GetViewCanvasOrder() + 1);
  window->Destroy();
  // Destroying the window must not take the clock with it: it is still there, hidden, for the next
  // window that asks.
  EXPECT_TRUE(clock && clock->IsHidden());
}

TEST_F(WidgetsTest, AStateShowsWhatBelongsToItInEveryCopy) {
  // Has to come before Make, since the JSON names the component and it is created by that name.
  engine::RegisterComponent<PassStateHandle>("PassStateHandle");
  // "Lock" stands in both lists on purpose: what is to be disabled wins over what is to be
  // visible.
  Node* first = Make(R"({ "components": { "PassStateHandle": { "stateBinders": [
      { "state": 1, "visibleList": ["Glow", "Lock"], "disableList": ["Lock"] } ] } },
    "children": [ { "name": "Glow", "active": false }, { "name": "Lock" } ] })");
  // The binder names its nodes, and a copy must find its own children. If it kept those of the
  // original, the change below would light up the first Glow and leave the second dark.
  Node* second = engine::CopyNode(*first, canvas);
  second->Get<PassStateHandle>()->ChangeState(PassState::Waiting);
  EXPECT_TRUE(second->Find("Glow")->IsActive());
  EXPECT_FALSE(second->Find("Lock")->IsActive());
  EXPECT_FALSE(first->Find("Glow")->IsActive());
}

TEST_F(WidgetsTest, PartsFollowTheirController) {
  // "b" is in the list, and Inverse turns a match into hiding, so the part is hidden from the
  // start. "x" isn't in the list and brings it back. The colour has the key "x" twice, and the
  // later entry, red, is the one that counts.
  Node* node = Make(R"({ "components": { "Controller": { "value": "b" } }, "children": [
      { "name": "Hidden", "components": { "ControlActive": { "selector": "", "ValueList": ["a", "b"], "Inverse": true } } },
      { "name": "Red", "components": { "Image": {},
          "ControlColor": { "selector": "", "Key": ["x", "x"], "Value": ["#00FF00", "#FF0000"] } } } ] })");
  EXPECT_FALSE(node->Find("Hidden")->IsActive());
  node->Get<Controller>()->Set("x");
  EXPECT_TRUE(node->Find("Hidden")->IsActive());
  EXPECT_EQ(node->Find("Red")->Get<engine::Image>()->color, engine::Color::Hex(0xFF0000));
}

TEST_F(WidgetsTest, ALabelKeepsItsTextWhenThereIsNoOther) {
  auto* label =
      Make(R"({ "components": { "Text": { "DictionaryTableID": 10075 } } })")->Get<SimpleTextMeshPro>();
  EXPECT_EQ(*label->text, "Play");
  // There is no text 1. The label keeps both its words and its old number, so a missing entry
  // neither blanks it nor makes it forget which text it shows.
  label->SetString(1);
  EXPECT_EQ(*label->text, "Play");
  EXPECT_EQ(label->DictionaryTableID, 10075);
  label->SetString("");
  EXPECT_EQ(*label->text, "");

  std::vector<std::string> shown;
  // Nothing to roll from 5 to 5: it finishes at once, although a whole second is given. Otherwise
  // the second roll, on the same label, would have overwritten the 5 before the callback could
  // note it down.
  CommonAnimationManager::Instance().AnimateNumberRoll(label, 5, 5, 1,
                                                       [&] { shown.push_back(*label->text); });
  CommonAnimationManager::Instance().AnimateNumberRoll(label, 0, 90, 0.2f,
                                                       [&] { shown.push_back(*label->text); });
  Wait(0.1f);
  // On its way from 0 to 90 the label shows whole numbers only. A decimal point would make it
  // flicker in width.
  EXPECT_GT(std::stoi(*label->text), 0);
  EXPECT_EQ(label->text->find('.'), std::string::npos);
  Wait(0.2f);
  EXPECT_THAT(shown, testing::ElementsAre("5", "90"));
}

TEST_F(WidgetsTest, ATextHasRoomUntilItTouchesAnother) {
  tests::AddFonts();
  constexpr int kPlay = 10075, kComeBack = 20218;
  Node* window =
      Make(R"({ "components": { "RectTransform": { "size": [500, 600] }, "Image": {} }, "children": [
      { "name": "Title", "components": { "RectTransform": { "size": [400, 60], "position": [0, 130] },
                                         "Text": { "DictionaryTableID": 10075, "fontSize": 50 } } },
      { "name": "Says", "components": { "RectTransform": { "size": [400, 60] }, "FitContent": { "height": "Preferred" },
                                        "Text": { "DictionaryTableID": 20218, "fontSize": 50 } } } ] })");
  // The height of "Says" comes from its text and is known only after a layout pass; looking
  // earlier would measure the wrong box.
  Step();
  TextPlaces places;
  places.Look("Window", *window);
  const std::vector<TextPlace> all = places.All();
  ASSERT_EQ(all.size(), 2u);
  // Title comes first, as in the tree, and a place is named by the path of its node below the name
  // given to Look.
  EXPECT_EQ(all[0].id, kPlay);
  EXPECT_EQ(all[1].where, "Window/Says");
  const std::string english = config::GameTable::GetStr(kComeBack);
  EXPECT_TRUE(all[1].HasRoomFor(english));
  // Title is 60 high and 130 above the middle, so it begins at 100. The box of "Says" grows in
  // both directions with its lines, and one more reaches that far.
  EXPECT_FALSE(all[1].HasRoomFor(english + " And another line, up into the title.")) << "its box would grow";
  // HasRoomFor tries the words out on the real label; afterwards the label must have its own text
  // again.
  EXPECT_EQ(window->Find("Says")->Get<SimpleTextMeshPro>()->text->size(), english.size());
}

TEST_F(WidgetsTest, ButtonsSideBySideHaveLettersOfOneSize) {
  tests::AddFonts();
  Node* row =
      Make(R"({ "components": { "RectTransform": { "size": [600, 100] }, "EqualLetters": {} }, "children": [
      { "name": "No", "components": { "RectTransform": { "size": [200, 100] },
          "Text": { "text": "Ablehnen", "autoSize": true, "minFontSize": 20, "maxFontSize": 80, "wrap": false } } },
      { "name": "Yes", "components": { "RectTransform": { "size": [200, 100] },
          "Text": { "text": "Einverstanden", "autoSize": true, "minFontSize": 20, "maxFontSize": 80, "wrap": false } } } ] })");
  auto *no = row->Find("No")->Get<SimpleTextMeshPro>(), *yes = row->Find("Yes")->Get<SimpleTextMeshPro>();
  // The longer word sets the size for both: "Einverstanden" has to shrink below 40 to fit into
  // 200, and "Ablehnen", which could be larger, follows it.
  Step(2);
  EXPECT_LT(yes->Block().FontSize(), 40);
  EXPECT_NEAR(no->Block().FontSize(), yes->Block().FontSize(), 0.1f);
  // With short words both must grow back to the maximum. A row that only ever took the smallest
  // size seen would stay small for good.
  no->text = "No", yes->text = "Yes";
  Step(2);
  EXPECT_EQ(no->Block().FontSize(), 80);
  EXPECT_EQ(yes->Block().FontSize(), 80);
}

TEST_F(WidgetsTest, ALanguageCanHaveItsOwnSizeOfLetters) {
  // The size is picked while the label is made, so the language has to be set before.
  app::MultipleLanguageManager::Instance().CurLanguage = app::LanguageEnum::de;
  auto* label =
      Make(R"({ "components": { "Text": { "DictionaryTableID": 10075, "fontSize": 50, "LanuageFontSizes": [
      { "DictionaryID": 10075, "LanuageFontSize": { "fr": 44, "de": 38 } } ] } } })")
          ->Get<SimpleTextMeshPro>();
  // Set back straight away, as the manager outlives this test. The label keeps the 38 it was made
  // with: not the general 50, and not the 44 for French.
  app::MultipleLanguageManager::Instance().CurLanguage = app::LanguageEnum::en;
  EXPECT_FLOAT_EQ(label->fontSize, 38);
}

TEST_F(WidgetsTest, EffectsWaitUntilATextStandsStill) {
  Node* node = Make(R"({ "components": { "Text": {}, "GrayEffect": {}, "UIEffectAutoDisableOnScale": {} },
      "children": [ { "name": "Off", "components": { "Image": {}, "GrayEffect": { "enabled": false } } } ] })");
  auto* effect = node->Get<core::GrayEffect>();
  Step(2);
  EXPECT_TRUE(effect->IsEnabled());
  // The scale changes in every frame, and each change starts the waiting anew. If only the first
  // one counted, the effect would come back in the middle of the movement.
  for (int i = 1; i <= 20; ++i) {  // longer than the effects stay away after a single change
    node->SetLocalScale(1 + 0.02f * float(i));
    Step();
    ASSERT_FALSE(effect->IsEnabled()) << i;
  }
  Wait(0.15f);
  EXPECT_TRUE(effect->IsEnabled());
  // Only what was switched off for the movement is switched on again; an effect that was off
  // before stays off.
  EXPECT_FALSE(node->Find("Off")->Get<core::GrayEffect>()->IsEnabled());
}

TEST_F(WidgetsTest, WordsComeInAsTheyAreReadInArabicToo) {
  tests::AddFonts();
  const auto file = tests::SourceFolder() / "content/fonts/BalooBhaijaan2-ExtraBold.ttf";
  engine::Content::AddBuiltIn("fonts/BalooBhaijaan2-ExtraBold", engine::Files::Read(file.string()).value());
  auto* text = Node::Create("Words", engine::Scene::Find("UIRoot/CanvasMain"))->Add<engine::TextGraphic>();
  text->font = engine::Load<engine::Font>("BalooBhaijaan2-ExtraBold");
  text->text = "رائع";
  auto* reveal = text->GetNode().Add<CommonStoryTextEffect>();
  reveal->textInterval = 0.5f;
  reveal->PlayAni();
  text->Block();
  // Less than half of one interval: the first letter is fading in, and the others haven't had
  // their turn.
  Wait(0.2f);
  const std::vector<engine::Vertex>& corners = text->Block().Corners();
  // The corners run from left to right, while the word is read from the right. So the letter read
  // first is at the back of the list and the last one in front. The top byte of a colour is its
  // opacity.
  EXPECT_EQ(corners.front().color >> 24, 0u) << "the last letter, on the left";
  EXPECT_GT(corners.back().color >> 24, 0u);
}

// A name that merely writes down how it was asked to show itself: "own" without a style, or the
// number of the style. It hands out its own rectangle as the root, so the test can read where the
// adapter has put it.
struct Name : engine::Component, INickName {
  std::string shown;
  engine::RectTransform* NickNameRoot() override { return engine::RectTransform::Of(GetNode()); }
  void RefreshAfterResize() override {}
  void SetSelf() override { shown = "own"; }
  void SetSelf(int styleId) override { shown = std::to_string(styleId); }
  void TryRecycleNickNameStyle() override {}
};

TEST_F(WidgetsTest, ThePlayersLineLeavesRoomForWhatItShows) {
  engine::RegisterComponent<Name>("Name");
  social::M3UnionInfo::Instance().Enter({.clan_id = "T2", .clan_name = "Foxes"});
  // Two things that are easily mixed up: the entry's current_badge is the number of cups, while
  // the badge beside the avatar comes from the TeamManager.
  const auto setUp = [](int cups, int badge) {
    auto& user = player::User::Instance();
    user.InfiniteLevelActivityState = 2;  // open
    user.InfiniteLevelPlayerGroupRank = R"([{"user_id": "", "current_badge": )" + std::to_string(cups) + "}]";
    social::TeamManager::Instance().SetAvatarBadge(badge);
  };
  Node* node = Make(R"({ "components": { "RectTransform": {}, "UIItemSelfInfo": {} }, "children": [
      { "name": "PlayerLevelText_simple", "components": { "Text": {} } }, { "name": "PlayerCupRoot" },
      { "name": "BadgeIcon", "components": { "Image": {} } },
      { "name": "NamesAdapter", "components": { "RectTransform": {}, "GUINamesAdapter": { "m_SelfRectTransform": "NamesAdapter",
          "m_StartX": 10, "m_NamesMaxWidth": 300, "m_PrefixWidth": 50, "m_SuffixWidth": 70, "m_TitleOnlyYOffset": 20 } },
        "children": [ { "name": "Name", "components": { "RectTransform": {}, "Name": {} } } ] } ] })");
  auto* line = node->Get<UIItemSelfInfo>();
  auto& names = *engine::RectTransform::Of(*node->Find("NamesAdapter"));
  // From 300 the cups take the suffix of 70, which leaves 230. A badge also takes the prefix of
  // 50: the names begin at 10 + 50 = 60 and have 180 left. The same line is set up three times, so
  // each time must start from the full width and not from the last result.
  for (const auto& [cups, badge, x, width] :
       {std::tuple{0, 0, 10, 300}, {4, 0, 10, 230}, {4, 20001, 60, 180}}) {
    setUp(cups, badge);
    line->InitShow();
    EXPECT_EQ(node->Find("PlayerCupRoot")->IsActive(), cups > 0);
    EXPECT_EQ(node->Find("BadgeIcon")->IsActive(), badge > 0);
    EXPECT_FLOAT_EQ(names.GetAnchoredPosition().x, float(x));
    EXPECT_FLOAT_EQ(names.Size().x, float(width));
  }
  EXPECT_EQ(*line->PlayerLevelText_simple->text, std::to_string(player::User::Instance().MaxLevel));
  auto* name = node->Find("NamesAdapter/Name")->Get<Name>();
  EXPECT_EQ(name->shown, "own");
  EXPECT_FLOAT_EQ(name->NickNameRoot()->GetAnchoredPosition().y, 20);  // above the team's
  // Team and player are singletons; what was entered here would otherwise show up in later tests.
  social::M3UnionInfo::Instance().Clear();
  player::User::Reset();
}

TEST_F(WidgetsTest, TwoItemsShareTheRoomThereIs) {
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [200, 50] },
      "CenteredTwoItemLayoutGroup": { "leftItem": "Left", "rightItem": "Right", "spacing": 10 } },
    "children": [ { "name": "Left", "components": { "RectTransform": { "size": [60, 20] } } },
                  { "name": "Right", "components": { "RectTransform": { "size": [90, 20] } } } ] })");
  auto& right = *engine::RectTransform::Of(*node->Find("Right"));
  // Positions are those of the pivot, so the edge is worked out from it; the row's middle is 0 and
  // its left end -100.
  const auto leftEdge = [&] { return right.GetNode().LocalPosition().x - right.Size().x * right.Pivot().x; };
  Step();
  // 60 + 10 + 90 = 160 of 200 are used, which leaves 20 at either end.
  EXPECT_FLOAT_EQ(leftEdge(), -100 + 20 + 60 + 10);
  node->Get<CenteredTwoItemLayoutGroup>()->maxContentWidth = 120;
  // A field can't tell the layout that it has changed; SetDirty does, and the next frame lays out
  // anew.
  node->Get<CenteredTwoItemLayoutGroup>()->SetDirty();
  Step();
  // The left item keeps its 60 and the right one gets the rest: 120 - 60 - 10 = 50.
  EXPECT_FLOAT_EQ(right.Size().x, 50);
  // 0 means no limit. The right item returns to 90, so the layout must remember the width it had
  // before it was squeezed.
  node->Get<CenteredTwoItemLayoutGroup>()->maxContentWidth = 0;
  node->Get<CenteredTwoItemLayoutGroup>()->SetDirty();
  Step();
  EXPECT_FLOAT_EQ(right.Size().x, 90);  // there is room again
}

TEST_F(WidgetsTest, BarsKeepClearOfTheCutOut) {
  constexpr const char* kBar =
      R"({ "components": { "RectTransform": { "anchor": "fillTop", "position": [0, -50] },
      "TopSafeAreaAdapter": {} } })";
  // From the first moment: what flies to a counter asks where it is as its page opens.
  const auto place = [&] { return engine::RectTransform::Of(*Make(kBar))->GetAnchoredPosition().y; };
  const float usual = place();
  // A small gap of 25 moves nothing, one of 100 moves the bar down by 70. Each round makes new
  // bars, because the shift is applied as they are made.
  for (const auto& [gap, shift] : {std::pair{25, 0}, {100, 70}}) {
    engine::Window::SetSafeArea({0, 0, 1080, float(1920 - gap)});
    EXPECT_FLOAT_EQ(GUIManager::Instance().UITopSafeDistance(), float(shift));
    EXPECT_FLOAT_EQ(place(), usual - float(shift));
    Node* placed = Make(kBar);  // by its window, as it opens
    // A window may place its bar after it was made but before the first frame. The shift must then
    // be added to the new place, -300 - 70 = -370, instead of being lost.
    engine::RectTransform::Of(*placed)->SetAnchoredPosition({0, -300});
    Step();
    EXPECT_FLOAT_EQ(engine::RectTransform::Of(*placed)->GetAnchoredPosition().y, -300 - float(shift));
  }
  engine::Window::SetSafeArea({});
}

TEST_F(WidgetsTest, PanelsFitIntoTheRoomThatIsLeft) {
  Node* panel = Make(R"({ "components": { "RectTransform": {}, "UICenterHelper": { "rect": "" } } })");
  auto& rectangle = *engine::RectTransform::Of(*panel);
  struct Case {
    float height, below, scale, y;
  };
  // 1000 fits as it is, 2000 is shrunk to 1820. With 200 taken below, 1620 still fits but moves up
  // from -33 to 50. The last one stops at a scale of 0.1 although it is still 4000 high then: a
  // panel never shrinks to nothing.
  for (const Case& c :
       {Case{1000, 0, 1, -33}, {2000, 0, 0.91f, -33}, {1620, 200, 1, 50}, {40000, 0, 0.1f, -33}}) {
    SCOPED_TRACE(c.height);
    rectangle.SetHeight(c.height);
    panel->Get<UICenterHelper>()->SetCenter(90, 0, c.below);
    EXPECT_FLOAT_EQ(panel->LocalScale().x, c.scale);
    EXPECT_FLOAT_EQ(rectangle.GetAnchoredPosition().y, c.y);
  }

  // Both halves count as one panel: they reach from 1200 down to -1150, together 2350, and at 0.8
  // that is 1880. Nothing is called here; the adapter does it as the node is made.
  Node* guide = Make(
      R"({ "components": { "RectTransform": {}, "UIInstructionAdapter": { "rect": "", "SpliteGroup": ["Upper", "Lower"] } },
    "children": [ { "name": "Upper", "components": { "RectTransform": { "size": [100, 800], "position": [0, 800] } } },
                  { "name": "Lower", "components": { "RectTransform": { "size": [100, 700], "position": [0, -800] } } } ] })");
  EXPECT_FLOAT_EQ(guide->LocalScale().x, 0.8f);
  EXPECT_FLOAT_EQ(engine::RectTransform::Of(*guide)->GetAnchoredPosition().y, 10);
}

// However often it changes.
TEST_F(WidgetsTest, BarsAtTheBottomStayOffTheEdgeOfLongScreens) {
  const engine::Vec2 usual = engine::Window::Size();
  Node* bar = Make(
      R"({ "components": { "RectTransform": { "anchor": "bottom", "position": [0, 100], "size": [500, 80] },
    "BottomSafeAreaAdapter": { "CustomBottomPosYOffset": 60 } } })");
  const auto place = [&] { return engine::RectTransform::Of(*bar)->GetAnchoredPosition().y; };
  Step(2);
  // Twice, because a shift that is added to the present place and never taken off would come to
  // 220 in the second round.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FLOAT_EQ(place(), 100);
    engine::Window::SetSize({1080, 2400});
    // The adapter learns of the new size from this event, and the place has to be right as soon as
    // Notify returns.
    core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
    EXPECT_FLOAT_EQ(place(), 160);
    engine::Window::SetSize(usual);
    core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
  }
}

TEST_F(WidgetsTest, AGroundGoesOnBesideItselfOnWideScreens) {
  Node* node = Make(R"({ "components": { "RectTransform": {}, "GroundImage": {} } })");
  auto* ground = node->Get<GroundImage>();
  ground->sprite = engine::Sprite::Create(engine::Texture::Create(engine::Picture(40, 80)));
  // Gives the width of what is drawn, not of the room: the picture keeps its proportions and may
  // reach beyond it.
  const auto widthOf = [&](engine::Vec2 room) {
    ground->Rectangle().SetSize(room);
    const auto [left, right] =
        std::ranges::minmax(ground->Mesh().vertices, {}, [](auto& v) { return v.position.x; });
    return right.position.x - left.position.x;
  };
  // At a height of 800 a picture of 40 by 80 is 400 wide, more than the room has. A room of 500 is
  // too wide for one, so a copy goes on either side: three times 400.
  EXPECT_EQ(widthOf({100, 800}), 400) << "a high screen sees its middle";
  EXPECT_EQ(widthOf({500, 800}), 1200);
  for (const engine::Vertex& corner : ground->Mesh().vertices) {
    // The seams lie at -600, -200, 200 and 600. Every other copy is mirrored: the middle one runs
    // from its left edge at -200 to its right edge at 200, where the next begins with its right
    // edge and ends with the left one at 600. Half a pixel of the picture is allowed for sampling
    // inside the edge.
    const bool isLeftEdge = corner.position.x == -200 || corner.position.x == 600;
    EXPECT_NEAR(corner.uv.x, isLeftEdge ? 0 : 1, 0.5f / 40 + 1e-4f) << "the same edge meets itself at " << corner.position.x;
  }
}

TEST_F(WidgetsTest, ASceneGoesOnAboveAndBelowItselfOnLongPhones) {
  constexpr float kHalf = 400, kPixel = 1 / 80.0f;
  Node* node = Make(R"({ "components": { "RectTransform": { "size": [600, 800] }, "SceneImage": {} } })");
  auto* scene = node->Get<SceneImage>();
  scene->sprite = engine::Sprite::Create(engine::Texture::Create(engine::Picture(40, 80)));
  float lowest = 0, highest = 0;
  // Read from the mesh at the scene's upper edge, so the test holds whichever way the picture's
  // rows are counted.
  const float top =
      std::ranges::find(scene->Mesh().vertices, kHalf, [](auto& v) { return v.position.y; })->uv.y;
  for (const engine::Vertex& corner : scene->Mesh().vertices) {
    lowest = std::min(lowest, corner.position.y), highest = std::max(highest, corner.position.y);
    // The corners further out stay within one row of the picture's edge: the strips above and
    // below carry on the outermost row instead of showing the scene again.
    EXPECT_NEAR(corner.uv.y, corner.position.y > 0 ? top : 1 - top, kPixel) << "at " << corner.position.y;
  }
  EXPECT_LT(lowest, -kHalf - 180);
  EXPECT_GT(highest, kHalf + 180);
}

TEST_F(WidgetsTest, WhatIsShownSmallHasSmallPictures) {
  // The small picture has the same name with "_small" at the end, and a quarter of the width to
  // tell them apart.
  for (const auto& [name, width] : {std::pair{"dog", 80}, {"dog_small", 20}}) {
    Content::AddBuiltIn("pictures/" + std::string(name), engine::Picture(width, 8).ToPng());
    Content::AddBuiltIn("sprites/" + std::string(name),
                        engine::SpriteData{.picture = name, .width = width, .height = 8}.Encode());
  }
  // "Nobody" has no sprite, and so no name to look for a small one by; it must simply be passed
  // over.
  Node* icon = Make(R"({ "components": { "RectTransform": {}, "SmallPictures": {} }, "children": [
    { "name": "Dog", "components": { "RectTransform": {}, "Image": { "sprite": "dog" } } },
    { "name": "Nobody", "components": { "RectTransform": {}, "Image": {} } } ] })");
  EXPECT_EQ(icon->Find("Dog")->Get<engine::Image>()->sprite->PixelSize().x, 20);
}

}  // namespace
