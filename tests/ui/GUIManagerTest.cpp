// How windows come, stay and end.
#include <gmock/gmock.h>

#include <thread>

#include "analytics/ReportListener.h"
#include "engine/draw/Sheets.h"
#include "player/User.h"
#include "support/Pictures.h"
#include "support/Windows.h"
#include "ui/core/UIEvents.h"
#include "ui/ShopWindow.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace {

using engine::Node;
using engine::Ref;
using ui::GUIManager;
using ui::UIType;

// A window whose behaviour the test sets. Its looks are nobody's concern here.
struct UIViewProbe : ui::UIViewBase {};
class UICtrlProbe : public ui::UICtrlBase<UICtrlProbe, UIViewProbe> {
 public:
  static inline int inits = 0, heard = 0;
  static inline bool fails = false, takesBack = false;
  static inline std::vector<std::string> backs;

  void InitCtrl() override {
    ++inits;
    if (fails) throw std::runtime_error("nothing to show");
  }
  void RegisterEvent() override {
    StoreEvent([] { throw std::runtime_error("can't be removed"); });
    AddEvent(ui::event::OnScreenResolutionChanged, ui::On<&UICtrlProbe::OnBanner>(this));
  }
  bool AndroidBackPressed() override {
    backs.push_back(ClassName());
    return takesBack;
  }
  using IUICtrlBase::RegisterTimer;

 private:
  void OnBanner() { ++heard; }
};
class UICtrlProbeTop : public UICtrlProbe {};

// A page that covers the screen and tells how long it was looked at.
class UICtrlProbePage : public UICtrlProbe, public ui::ICollectStandingTimeUI {
 public:
  ui::WindowTypeEnum WindowTypeEnum() const override { return ui::WindowTypeEnum::FullScreen; }
  std::string EventName() const override { return "page_time"; }
  std::string PageFrom() const override { return "map"; }
};

// What the rest of the game hears of windows, in order.
struct Listener : analytics::ReportListener {
  Listener() {
    core::EventDispatcher::AddListener(ui::event::UIShowHide, ui::On<&Listener::OnShowHide>(this));
    core::EventDispatcher::AddListener(ui::event::FullPopWindowShowHide, ui::On<&Listener::OnFull>(this));
  }
  ~Listener() override {
    core::EventDispatcher::RemoveListener(ui::event::UIShowHide, ui::On<&Listener::OnShowHide>(this));
    core::EventDispatcher::RemoveListener(ui::event::FullPopWindowShowHide, ui::On<&Listener::OnFull>(this));
  }
  void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
    heard.push_back(std::string(event) + " " + parameters.at(0).second + " " + parameters.at(1).second);
  }
  void OnShowHide(const std::string& name, bool isShow) { heard.push_back(name + (isShow ? " +" : " -")); }
  void OnFull(bool isShow) { heard.push_back(isShow ? "full +" : "full -"); }
  std::vector<std::string> heard;
};

struct GUIManagerTest : tests::Windows {
  GUIManagerTest() {
    UICtrlProbe::inits = UICtrlProbe::heard = 0;
    UICtrlProbe::fails = UICtrlProbe::takesBack = false;
    UICtrlProbe::backs.clear();
    auto& windows = ui::WindowList::All();
    windows.Add<UICtrlProbe>();
    windows.Add<UICtrlProbeTop>();
    windows.Add<UICtrlProbePage>();
    windows.Add<tests::UICtrlShopForTests>();
  }
  // Its row says so; the others keep theirs.
  static void Configure(std::string name, ui::ENGUILayer layer, UIType type) {
    auto& table = config::GameTable::UICtrlConfigTableAsset;
    ui::UICtrlConfigTable next;
    for (const auto& row : table.Rows()) {
      if (row.PrefabName != name) next.Add(row);
    }
    next.Add({.PrefabName = std::move(name), .LayerType = int(layer), .DestroyType = int(type)});
    table = std::move(next);
  }
  static int Heard() {
    UICtrlProbe::heard = 0;
    core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged);
    return UICtrlProbe::heard;
  }
  GUIManager& manager = GUIManager::Instance();
};

TEST_F(GUIManagerTest, EndsAsItsRowSays) {
  struct Case {
    UIType type;
    bool comesBack;  // the same one, when it is opened again at once
    bool livesHalfAMinute;
    int closeCalls;
  };
  for (const Case& c : {Case{UIType::None, false, false, 1}, Case{UIType::Destroy, false, false, 1},
                        Case{UIType::DontDestroy, true, true, 1}, Case{UIType::Timer, true, false, 0}}) {
    SCOPED_TRACE(int(c.type));
    Configure("UICtrlProbe", ui::ENGUILayer::Main, c.type);
    int closeCalls = 0;
    Ref<UICtrlProbe> first = manager.OpenUI<UICtrlProbe>({.onClose = [&] { ++closeCalls; }});
    Wait(0.5f);
    first->Destroy();
    EXPECT_FALSE(IsShown("Card"));
    EXPECT_EQ(closeCalls, c.closeCalls);
    Wait(1);
    EXPECT_EQ(manager.OpenUI<UICtrlProbe>() == first.Get() && first, c.comesBack);

    manager.GetUI<UICtrlProbe>()->Destroy();
    Wait(31);
    EXPECT_EQ(manager.GetUI<UICtrlProbe>() != nullptr, c.livesHalfAMinute);
    if (auto* kept = manager.GetUI<UICtrlProbe>()) kept->DestroyImmediately();
  }
}

// A clip that is over before the card can be seen would be no way in.
TEST_F(GUIManagerTest, ComesInWhenItsPicturesAreThere) {
  tests::OffscreenPage page(108, 192);
  tests::AddLake();
  Configure("UICtrlShopForTests", ui::ENGUILayer::Main, UIType::Destroy);
  engine::LetSheetsComeLater(true);
  auto* shop = manager.OpenUI<tests::UICtrlShopForTests>({.prepare = [](ui::IUICtrlBase& window) {
    static_cast<tests::UICtrlShopForTests&>(window).View()->Packs[0]->Icon->sprite =
        engine::Load<engine::Sprite>("Lake");
  }});
  const engine::Node& card = shop->View()->RootAnim->GetNode();
  for (int frames = 0; !engine::AreSheetsHere(card) && frames < 20; ++frames) {
    EXPECT_LT(shop->View()->canvasGroup->alpha, 0.01f);
    EXPECT_FALSE(shop->View()->RootAnim->IsPlaying());
    engine::Loop::RunFrame(0.01);
    engine::FinishPool();  // which reads them
  }
  Step(2);
  EXPECT_EQ(shop->View()->canvasGroup->alpha, 1);
  EXPECT_TRUE(shop->View()->RootAnim->IsPlaying());
  engine::LetSheetsComeLater(false);
}

TEST_F(GUIManagerTest, TakesTapsAfterItWasHiddenUnseen) {
  tests::OffscreenPage page(108, 192);
  tests::AddLake();
  Configure("UICtrlShopForTests", ui::ENGUILayer::Main, UIType::Destroy);
  engine::LetSheetsComeLater(true);
  auto* shop = manager.OpenUI<tests::UICtrlShopForTests>({.prepare = [](ui::IUICtrlBase& window) {
    static_cast<tests::UICtrlShopForTests&>(window).View()->Packs[0]->Icon->sprite =
        engine::Load<engine::Sprite>("Lake");
  }});
  ASSERT_TRUE(shop->IsOpening());
  shop->SetViewActive(false);
  shop->SetViewActive(true);
  Step(2);
  EXPECT_TRUE(shop->TakesTaps());
  EXPECT_EQ(shop->View()->canvasGroup->alpha, 1);
  engine::LetSheetsComeLater(false);
}

TEST_F(GUIManagerTest, WhatLiesInItFadesWithItAndDoesNothingMore) {
  using Clock = ui::CommonActivityClock;
  constexpr char kClock[] = "CommonActivityClock";
  auto& pool = assets::ResourceUIPool::Instance();
  Configure("UICtrlShopForTests", ui::ENGUILayer::Main, UIType::Destroy);
  auto* shop = tests::UICtrlShopForTests::OpenUI();
  auto* clock = pool.Pop<Clock>(kClock);
  int timesUp = 0;
  clock->InitClock(&shop->View()->GetNode());
  clock->InitTime(0.03, [&] { ++timesUp; });
  shop->Destroy();
  std::this_thread::sleep_for(std::chrono::milliseconds(40));
  Step(3);
  EXPECT_TRUE(clock->GetNode().IsActiveInHierarchy());
  Wait(0.5f);
  EXPECT_EQ(timesUp, 0);
  EXPECT_EQ(pool.Pop<Clock>(kClock), clock);
  clock->InitClock(engine::Scene::Find("UIRoot/CanvasMain"));
  clock->InitTime(0.001, [&] { ++timesUp; });
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  Step(3);
  EXPECT_EQ(timesUp, 1) << "the next window has it as new";
  clock->Recycle();
}

TEST_F(GUIManagerTest, TellsTheOthersWhenItComesAndGoes) {
  Listener others;
  auto* page = manager.OpenUI<UICtrlProbePage>();
  Wait(1);
  page->Close();
  page->Destroy();  // nothing more: it is hidden, and kept
  EXPECT_THAT(others.heard, testing::ElementsAre("UICtrlProbePage +", "full +", "full -",
                                                 testing::StartsWith("page_time map "), "UICtrlProbePage -"));
}

// As the queue of pop-ups does when the next one is of the same class.
struct NextPopUp {
  explicit NextPopUp(bool whenHidden) : whenHidden(whenHidden) {
    ui::IUICtrlBase::AutoPopCompleted().Add(ui::On<&NextPopUp::OnCompleted>(this));
  }
  ~NextPopUp() { ui::IUICtrlBase::AutoPopCompleted().Remove(ui::On<&NextPopUp::OnCompleted>(this)); }
  void OnCompleted(int) {
    if (whenHidden) Open();
  }
  void Open() {
    GUIManager::Instance().OpenUI<UICtrlProbe>({.onClose = [this] { ++closed; }});
  }
  bool whenHidden;
  int closed = 0;
};

TEST_F(GUIManagerTest, OpensAgainWhileItGoes) {
  for (UIType type : {UIType::Destroy, UIType::DontDestroy, UIType::Timer}) {
    for (bool whenHidden : {true, false}) {
      if (type == UIType::Timer && !whenHidden) continue;  // drops its close action
      SCOPED_TRACE(testing::Message() << int(type) << (whenHidden ? " when hidden" : " when closed"));
      Configure("UICtrlProbe", ui::ENGUILayer::Main, type);
      NextPopUp next(whenHidden);
      int closed = 0;
      auto* first = manager.OpenUI<UICtrlProbe>({.onClose = [&] {
        ++closed;
        if (!whenHidden) next.Open();
      }});
      first->SetAutoPopId(7);
      Listener others;
      first->Destroy();
      Wait(31);
      auto* second = manager.GetUI<UICtrlProbe>();
      ASSERT_TRUE(second && second->IsActive());
      EXPECT_EQ(closed, type == UIType::Timer ? 0 : 1);
      EXPECT_EQ(next.closed, 0);
      EXPECT_EQ(others.heard.back(), "UICtrlProbe +");
      second->DestroyImmediately();
    }
  }
}

TEST_F(GUIManagerTest, ANewOneComesForOneThatIsClosedForGood) {
  Configure("UICtrlProbe", ui::ENGUILayer::Main, UIType::Destroy);
  Ref<UICtrlProbe> next;
  auto* first = manager.OpenUI<UICtrlProbe>({.onClose = [&] { next = manager.OpenUI<UICtrlProbe>(); }});
  first->OnClose(true);
  first->Destroy();
  Step(2);
  EXPECT_TRUE(next && next->IsActive());

  next->OnClose(true);
  Ref<UICtrlProbe> last;
  auto open = [&]() -> engine::Task<> { last = co_await manager.AsyncOpenUI<UICtrlProbe>(); };
  open().Start();
  EXPECT_FALSE(last);  // it is loaded first, as any other
  Step(2);
  EXPECT_TRUE(last && last != next);
  next->Destroy();
  EXPECT_EQ(manager.GetUI<UICtrlProbe>(), last.Get());
}

TEST_F(GUIManagerTest, LetsGoOfAllHandlersThoughOneFails) {
  auto* window = manager.OpenUI<UICtrlProbe>();
  EXPECT_EQ(Heard(), 1);
  window->Destroy();
  EXPECT_EQ(Heard(), 0);
}

TEST_F(GUIManagerTest, IsForgottenWhenItsViewIsDestroyed) {
  int completed = 0;
  auto* window = manager.OpenUI<UICtrlProbe>();
  window->RegisterTimer(0.1f, [&] { ++completed; });
  window->View()->GetNode().Destroy();
  EXPECT_TRUE(manager.UIList().empty());
  EXPECT_EQ(manager.GetUI<UICtrlProbe>(), nullptr);
  EXPECT_EQ(Heard(), 0);
  Wait(0.3f);
  EXPECT_EQ(completed, 0);
  EXPECT_NE(manager.OpenUI<UICtrlProbe>(), nullptr);
}

// Its node stays until the end of the frame, and was never told that it had come.
TEST_F(GUIManagerTest, HearsNothingOnceTheHiddenPlaceIsGoneInWhichItLay) {
  Node* place = Node::Create("Place", engine::Scene::Find("UIRoot/CanvasMain"));
  place->SetActive(false);
  ASSERT_TRUE(UICtrlProbe::OpenChildUI(place));
  EXPECT_EQ(Heard(), 1);
  place->Destroy();
  EXPECT_EQ(Heard(), 0);
}

TEST_F(GUIManagerTest, OpensAgainAfterItFailedToBeSetUp) {
  UICtrlProbe::fails = true;
  EXPECT_THROW(manager.OpenUI<UICtrlProbe>(), std::runtime_error);
  EXPECT_TRUE(manager.UIList().empty());
  UICtrlProbe::fails = false;
  auto* window = manager.OpenUI<UICtrlProbe>();
  ASSERT_TRUE(window && window->IsActive());
  EXPECT_EQ(UICtrlProbe::inits, 2);
}

TEST_F(GUIManagerTest, NothingCanBeTouchedUntilTheLastOneIsLoaded) {
  auto* mask = engine::Scene::Find("UIRoot/CanvasTop/EventMask")->Get<engine::Graphic>();
  UICtrlProbe* first = nullptr;
  UICtrlProbe* second = nullptr;
  auto open = [&]<class T>(UICtrlProbe*& result, int delay, T*) -> engine::Task<> {
    for (int i = 0; i < delay; ++i) co_await engine::NextFrame();
    result = co_await manager.AsyncOpenUI<T>();
  };
  open(first, 0, static_cast<UICtrlProbe*>(nullptr)).Start();
  UICtrlProbe* again = first;
  open(again, 0, static_cast<UICtrlProbe*>(nullptr)).Start();
  EXPECT_EQ(again, nullptr);  // it is on its way already
  open(second, 0, static_cast<UICtrlProbeTop*>(nullptr)).Start();
  manager.OpenEventMask();  // somebody else needs rest as well
  EXPECT_TRUE(mask->raycastTarget);
  Step(3);
  EXPECT_TRUE(first && second);
  EXPECT_TRUE(mask->raycastTarget);
  manager.CloseEventMask();
  EXPECT_FALSE(mask->raycastTarget);
}

TEST_F(GUIManagerTest, LiesAboveThoseOfItsLayer) {
  using ui::ENGUILayer;
  const auto orderOf = [&](auto* window) { return window->GetViewCanvasOrder(); };
  Configure("UICtrlProbe", ENGUILayer::Main, UIType::Destroy);
  Configure("UICtrlShopForTests", ENGUILayer::Main, UIType::Destroy);
  Configure("UICtrlProbeTop", ENGUILayer::Top, UIType::Destroy);
  EXPECT_EQ(orderOf(manager.OpenUI<UICtrlProbe>()), 20);
  EXPECT_EQ(orderOf(manager.OpenUI<UICtrlProbeTop>()), 0);
  auto* shop = manager.OpenUI<tests::UICtrlShopForTests>();
  EXPECT_EQ(orderOf(shop), 40);
  for (int order : {41, 42}) {
    auto* attached = manager.AttachUI<UICtrlProbe>(&shop->View()->GetNode(), shop->View());
    EXPECT_EQ(orderOf(attached), order);
  }
  EXPECT_EQ(manager.UIList().size(), 3);
  EXPECT_TRUE(manager.GetRecentOpenUIString().ends_with("UICtrlProbe|UICtrlProbeTop|UICtrlShopForTests|"));

  auto* again = manager.OpenUI<UICtrlProbe>();
  EXPECT_EQ(orderOf(again), 60) << "it was behind the shop";
  auto* inside = manager.AttachUI<UICtrlProbe>(&again->View()->GetNode(), again->View());
  manager.OpenUI<tests::UICtrlShopForTests>();
  manager.OpenUI<UICtrlProbe>();
  EXPECT_EQ(orderOf(again), 100);
  EXPECT_EQ(orderOf(inside), 101);
  again->HideUI();
  shop->Destroy();
  EXPECT_EQ(orderOf(manager.OpenUI<tests::UICtrlShopForTests>()), 20) << "nobody sees the other one";
  manager.OpenUI<UICtrlProbe>();
  EXPECT_EQ(orderOf(again), 100) << "it is in front already";
}

TEST_F(GUIManagerTest, TheTopmostWindowThatWantsTheBackKeyGetsIt) {
  manager.OpenUI<UICtrlProbe>();
  manager.OpenUI<UICtrlProbeTop>();
  PressBack();
  EXPECT_THAT(UICtrlProbe::backs, testing::ElementsAre("UICtrlProbeTop", "UICtrlProbe"));
  UICtrlProbe::backs.clear();
  UICtrlProbe::takesBack = true;
  manager.OpenUI<UICtrlProbe>();  // is on top now
  PressBack();
  EXPECT_THAT(UICtrlProbe::backs, testing::ElementsAre("UICtrlProbe"));
}

TEST_F(GUIManagerTest, AllGoAtOnceButThoseThatStay) {
  int closed = 0;
  manager.OpenUI<UICtrlProbe>({.onClose = [&] { ++closed; }})->SetIdentityID(ui::UIIdentityEnum::TAB);
  manager.OpenUI<UICtrlProbeTop>({.onClose = [&] { ++closed; }});
  manager.ClearAllNotPermanentUI();
  EXPECT_TRUE(manager.GetUI<UICtrlProbe>()->IsActive());
  EXPECT_FALSE(manager.GetUI<UICtrlProbeTop>()->IsActive());
  EXPECT_EQ(closed, 1);
  manager.CloseAllUI();
  EXPECT_EQ(manager.GetUI<UICtrlProbe>(), nullptr);
  EXPECT_EQ(closed, 1);
}

// ---------------------------------------------------------------- answers

TEST_F(GUIManagerTest, OneAnswerCountsAndMayOpenItsWindowAnew) {
  using tests::UICtrlShopForTests;
  for (UIType type : {UIType::Destroy, UIType::DontDestroy}) {
    SCOPED_TRACE(int(type));
    Configure("UICtrlShopForTests", ui::ENGUILayer::Main, type);
    int answers = 0, closed = 0;
    UICtrlShopForTests* shop = UICtrlShopForTests::OpenUI({.firstPack = 10}, [&] { ++closed; });
    shop->onMore = [&] {
      ++answers;
      shop->View()->MoreBtn->Click();
      PressBack();
      UICtrlShopForTests::OpenUI({.firstPack = 20});
    };
    Wait(0.5f);
    Click("MoreBtn");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(closed, 1);
    UICtrlShopForTests* next = UICtrlShopForTests::UICtrl();
    ASSERT_TRUE(next && next->IsActive());
    Wait(0.5f);
    next->View()->Packs[1]->BuyBtn->Click();
    EXPECT_EQ(next->bought, 21);
    UICtrlShopForTests::OpenUI({.firstPack = 30});  // somebody else's has to wait
    next->View()->Packs[1]->BuyBtn->Click();
    EXPECT_EQ(next->bought, 21);
    PressBack();
    EXPECT_FALSE(next && next->IsActive());
    EXPECT_EQ(closed, 1);
    if (next) next->DestroyImmediately();
  }
}

// ---------------------------------------------------------------- windows that nobody has drawn

TEST_F(GUIManagerTest, APlainOneShowsAllItsPartsAndCanBeUsed) {
  Configure("UICtrlShopForTests", ui::ENGUILayer::Main, UIType::Destroy);
  auto* shop = tests::UICtrlShopForTests::OpenUI({.firstPack = 10});
  auto& parts = *shop->View();
  EXPECT_EQ(*parts.HeadTxt->text, "Shop");
  EXPECT_EQ(float(parts.Discount), 0.5f);
  ASSERT_EQ(parts.Packs.size(), 2);
  EXPECT_TRUE(parts.Packs[1]->Icon);
  parts.Packs[1]->PriceText->SetString("900");
  EXPECT_TRUE(parts.Packs[1]->PriceText->GetNode().IsChildOf(parts.Packs[1]->BuyBtn->GetNode()));
  parts.Play_Text_simple->SetString(10075);
  EXPECT_EQ(TextOf("Play_Btn"), "Play");
  EXPECT_EQ(TextOf("MoreBtn"), "More");
  EXPECT_TRUE(IsShown("SoldOutText"));
  parts.SoldOut_obj.SetActive(false);
  EXPECT_FALSE(IsShown("SoldOutText"));

  parts.OfferList->CreateCells(3, [](int i, Node& cell) { cell.SetName("Offer" + std::to_string(i)); });
  parts.OfferList->CreateItems(1);
  EXPECT_TRUE(IsShown("Offer0"));
  EXPECT_FALSE(IsShown("Offer1"));
  EXPECT_EQ(parts.OfferList->GetItemCount(), 3);

  parts.Packs[1]->BuyBtn->GetNode().SetName("BuySecond");
  Step(2);
  Click("BuySecond");
  EXPECT_EQ(shop->bought, -1);  // it was still coming in
  Wait(0.5f);
  Click("BuySecond");
  EXPECT_EQ(shop->bought, 11);
  Click("CloseBtn");
  EXPECT_EQ(tests::UICtrlShopForTests::UICtrl(), nullptr);
}

// Every window there is opens and closes, and no part that its code works with was forgotten.
TEST_F(GUIManagerTest, EveryRegisteredOneOpens) {
  player::User::Instance().AppTime = core::DateTime(2026, 3, 10, 12);
  for (const std::string& name : ui::WindowList::All().Names()) {
    SCOPED_TRACE(name);
    const engine::Ref<ui::IUICtrlBase> window = manager.OpenUI(std::string_view(name));
    ASSERT_TRUE(window);
    const std::string config = window->Class().config;
    EXPECT_THAT(window->View()->MissingParts(), testing::IsEmpty());
    Wait(0.1f);
    if (window) window->DestroyImmediately();  // some have nothing to show yet, and go by themselves
    if (name.find("Probe") != std::string::npos || name.find("ForTests") != std::string::npos) continue;
    EXPECT_NE(config::GameTable::UICtrlConfigTableAsset.Lookup(config), nullptr)
        << "has no row in UICtrlConfig";
  }
}

}  // namespace
