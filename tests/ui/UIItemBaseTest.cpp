// Widgets inside windows, and how they and windows hear the pointer.
#include <gmock/gmock.h>

#include "support/Windows.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIEvents.h"
#include "ui/core/UIItemBase.h"
#include "ui/core/UIList.h"
#include "ui/core/WindowList.h"

namespace {

using engine::Node;
using namespace ui;

// Counts what reaches it, so that a test can tell whether a hidden, pooled or destroyed widget is
// still being called.
class UIItemProbe : public UIItemBase {
 public:
  int heard = 0, ticks = 0;
  void Listen() { AddEvent(ui::event::OnScreenResolutionChanged, On<&UIItemProbe::OnBanner>(this)); }
  void StopListening() {
    // The callback is built anew from the same method and object; it has to equal the one from
    // Listen to be found.
    RemoveEvent(ui::event::OnScreenResolutionChanged, On<&UIItemProbe::OnBanner>(this));
  }
  void Tick() override { ++ticks; }
  using UIItemBase::PlayRootAnimation;

 private:
  void OnBanner() { ++heard; }
};

struct UIViewTouched : UIViewBase {
  IMAGES(Picture);
  BUTTONS(PlayBtn);
  PARTS(UIItemProbe, Later);
};
class UICtrlTouched : public UICtrlBase<UICtrlTouched, UIViewTouched> {
 public:
  std::vector<std::string> heard;
  UIItemProbe& Later() { return *uiview->Later; }
  void RegisterEvent() override {
    Node* picture = &uiview->Picture->GetNode();
    // Needed for the picture to be hit by the pointer at all.
    uiview->Picture->raycastTarget = true;
    // Without a name the callback is for a click. Taking a Node or a PointerEvent is up to the
    // method, and a name that doesn't exist, as below, brings no call.
    AddUIEvent(picture, On<&UICtrlTouched::OnNode>(this));
    AddUIEvent(picture, On<&UICtrlTouched::OnNode>(this), "onUp");
    AddUIEvent(picture, On<&UICtrlTouched::OnPointer>(this), "onDown");
    AddUIEvent(picture, On<&UICtrlTouched::OnPointer>(this), "onNothing");
    AddUIEvent(&uiview->PlayBtn->GetNode(), On<&UICtrlTouched::OnFirst>(this));
    AddUIEvent(&uiview->PlayBtn->GetNode(), On<&UICtrlTouched::OnNode>(this));  // a button has one callback
  }

 private:
  void OnNode(Node* node) { heard.push_back(node->Name()); }
  void OnPointer(engine::PointerEvent event) { heard.push_back("down on " + event.pressed->Name()); }
  void OnFirst() { heard.push_back("first"); }
};

struct UIItemBaseTest : tests::Windows {
  UIItemBaseTest() {
    // Both kinds are made known here, before a test asks the manager for them.
    WindowList::All().AddItem<UIItemProbe>();
    WindowList::All().Add<UICtrlTouched>();
  }
  GUIManager& manager = GUIManager::Instance();
};

TEST_F(UIItemBaseTest, HidingEndsWhatWasToCome) {
  auto* item = manager.AddUIItem<UIItemProbe>(manager.CanvasOf(ENGUILayer::Main));
  ASSERT_TRUE(item);
  auto* animation = item->GetNode().GetOrAdd<engine::Animation>();
  int ended = 0;
  const auto play = [&](std::string_view clip) {
    return item->PlayRootAnimation(animation, clip, [&] { ++ended; });
  };
  EXPECT_EQ(play({}), 0);
  EXPECT_EQ(ended, 1);  // at once, without a clip
  const float length = play("CommonPopWindow");
  ASSERT_GT(length, 0);
  Wait(length + 0.1f);
  EXPECT_EQ(ended, 2);
  // Hidden in the middle of the clip, the widget must drop the callback, so ended stays 2 even
  // after the clip's full length. Its ticks stop as well, which is why they are read only after
  // Hide.
  play("CommonPopWindow");
  item->Hide();
  const int ticks = item->ticks;
  EXPECT_GT(ticks, 0);
  Wait(length + 0.1f);
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(item->ticks, ticks);
}

// An answer may come while the player is elsewhere.
TEST_F(UIItemBaseTest, RowsCanBeFilledOnAPageThatNobodySeesYet) {
  Node* page = Node::Create("Page", manager.CanvasOf(ENGUILayer::Main));
  page->SetActive(false);
  auto* list = page->Add<UIList>();
  list->itemPrefab = Node::Create("Row", page);
  list->itemPrefab->Add<UIItemProbe>();
  // The rows have never been active when they are filled, yet their parts must be there already.
  list->CreateCells(2, [](int, Node& row) { EXPECT_TRUE(row.Get<UIItemProbe>()->Root()); });
  EXPECT_EQ(list->GetItemCount(), 2);
}

TEST_F(UIItemBaseTest, ListensFromItsPoolUntilItStopsOrGoes) {
  auto* item = manager.AddUIItem<UIItemProbe>(manager.CanvasOf(ENGUILayer::Main));
  const auto notify = [] { core::EventDispatcher::Notify(ui::event::OnScreenResolutionChanged); };
  item->Listen();
  // Going back to the pool doesn't end the listening; only StopListening or the end of the node
  // does.
  item->Recycle();
  notify();
  EXPECT_EQ(item->heard, 1);
  item->StopListening();
  notify();
  EXPECT_EQ(item->heard, 1);
  item->Listen();
  // The node is still there until the frame ends, but a message in between must no longer reach
  // its handler.
  item->GetNode().Destroy();
  notify();
  EXPECT_EQ(item->heard, 1) << "it stays until the end of the frame, without its parts";
  Step(2);
  notify();  // nobody is there any more
}

TEST_F(UIItemBaseTest, InAWindowItHasItsPartsWhileItIsHidden) {
  // Asked right after opening, before a frame has run.
  EXPECT_TRUE(manager.OpenUI<UICtrlTouched>()->Later().Root());
}

TEST_F(UIItemBaseTest, AWindowHearsThePointerUntilItLetsGo) {
  auto* window = manager.OpenUI<UICtrlTouched>();
  Wait(0.5f);
  Click("Picture");
  Click("PlayBtn");
  // In order: pressing the picture, letting it go, and the click. The button tells its own name
  // and not "first", because the later callback has replaced the earlier one.
  EXPECT_THAT(window->heard, testing::ElementsAre("down on Picture", "Picture", "Picture", "PlayBtn"));
  window->heard.clear();
  // Must take away the callbacks on plain nodes as well as the one on the button.
  window->UnregisterEvent();
  Click("Picture");
  Click("PlayBtn");
  EXPECT_THAT(window->heard, testing::IsEmpty());
}

}  // namespace
