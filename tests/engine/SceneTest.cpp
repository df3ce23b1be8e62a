/*
 * Follows components and nodes from creation to destruction and checks which callbacks they get,
 * how often and in what order. A recording component writes each of its callbacks to a shared
 * list, and the tests compare that list after activating, destroying, reparenting or stepping the
 * loop. Several tests do harm from inside a callback, since the scene must stay in order while it
 * is being changed. The last ones build nodes from JSON templates, where fields are filled and
 * paths resolved before the first callback.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

// Global because a recorder made from a template has no way to be handed a pointer to the test.
std::vector<std::string> s_calls;

// FIELDS makes label and target known by name, so that templates can fill them and CopyNode can
// carry them over.
struct Recorder : Component {
  std::string label = "r";
  Ref<Node> target;
  FIELDS(label, target)
  void Note(const char* what) { s_calls.push_back(label + "." + what); }
  void OnCreated() override { Note("created"); }
  void OnEnabled() override { Note("enabled"); }
  void OnStarted() override { Note("started"); }
  void OnFixed() override { Note("fixed"); }
  void OnFrame() override { Note("frame"); }
  void OnLate() override { Note("late"); }
  void OnDisabled() override { Note("disabled"); }
  void OnDestroyed() override { Note("destroyed"); }
};

struct SceneTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    Content::Reset();
    // Cleared after the resets, so that anything leftover recorders note while being removed is
    // dropped too.
    s_calls.clear();
    RegisterComponent<Recorder>("Recorder");
  }
  void TearDown() override { Loop::Reset(); }
  // Hands out the list and empties it, so each comparison sees only what happened since the one
  // before.
  std::vector<std::string> Calls() { return std::exchange(s_calls, {}); }
};

using Lines = std::vector<std::string>;

TEST_F(SceneTest, LifeCycleRunsInItsOrder) {
  Node* node = Node::Create("a", nullptr, false);
  node->Add<Recorder>();
  Loop::RunSteps(1);
  EXPECT_EQ(Calls(), Lines{}) << "an object that was never active is left alone";

  node->SetActive(true);
  Loop::RunSteps(1);
  EXPECT_EQ(Calls(), (Lines{"r.created", "r.enabled", "r.started", "r.fixed", "r.frame", "r.late"}));

  node->SetActive(false);
  node->SetActive(true);
  node->Destroy();
  Loop::RunSteps(1);
  // Switching off and on repeats neither "created" nor "started", and a destroyed node gets no
  // more steps.
  EXPECT_EQ(Calls(), (Lines{"r.disabled", "r.enabled", "r.disabled", "r.destroyed"}));
}

TEST_F(SceneTest, WhatIsActivatedTogetherIsCreatedBeforeAnyOfItRuns) {
  // The parent starts inactive so that both recorders are in place before either of them wakes.
  Node* parent = Node::Create("parent", nullptr, false);
  parent->Add<Recorder>()->label = "p";
  Node::Create("child", parent)->Add<Recorder>()->label = "c";
  parent->SetActive(true);
  EXPECT_EQ(Calls(), (Lines{"p.created", "c.created", "p.enabled", "c.enabled"}));
}

TEST_F(SceneTest, AnObjectMayDestroyItselfInItsOwnCallback) {
  struct Suicide : Component {
    int lives = 3;
    void OnFrame() override {
      GetNode().Destroy();
      // Destroy only marks the end while a callback is running; the memory must last until the
      // callback has returned.
      lives = 0;  // its memory is still there
    }
  };
  Node* node = Node::Create("a");
  Ref<Suicide> ref = node->Add<Suicide>();
  Ref<Node> child = Node::Create("child", node);
  Loop::RunSteps(1);
  EXPECT_FALSE(ref);
  EXPECT_FALSE(child);
  // A reference to something destroyed throws when used, instead of reaching into freed memory.
  EXPECT_THROW(ref->lives = 1, std::logic_error);
  EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(SceneTest, WhateverIsDoneDuringAnEndEveryoneHearsOfItOnce) {
  // Passes each notice on to the recorder first, then makes trouble from within it.
  struct Meddler : Recorder {
    std::function<void()> atDisabled, atDestroyed;
    void OnDisabled() override { Recorder::OnDisabled(), atDisabled ? atDisabled() : void(); }
    void OnDestroyed() override { Recorder::OnDestroyed(), atDestroyed ? atDestroyed() : void(); }
  };
  Node *top, *node;
  Meddler *first, *second;
  struct Case {
    const char* name;
    std::function<void()> meddle;  // called by the first component at both of its notices
    std::function<void()> end;
  };
  // The lambdas capture the pointers by reference, so this table can be built before there are any
  // nodes; each round of the loop assigns new ones. Whatever the meddling, both components must
  // get both notices exactly once.
  const Case cases[] = {
      {"itself", [&] { first->Destroy(); }, [&] { first->Destroy(), node->Destroy(); }},
      {"its node", [&] { node->Destroy(); }, [&] { first->Destroy(); }},
      {"its neighbour", [&] { second->Destroy(); }, [&] { node->Destroy(); }},
      {"what holds its node", [&] { top->Destroy(); }, [&] { node->Destroy(); }},
      {"its node leaves", [&] { node->SetParent(nullptr); }, [&] { top->Destroy(); }},
      {"it comes back", [&] { first->SetEnabled(false), first->SetEnabled(true); }, [&] { node->Destroy(); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    top = Node::Create("top");
    node = Node::Create("node", top);
    first = node->Add<Meddler>(), second = node->Add<Meddler>();
    first->label = "1", second->label = "2";
    first->atDisabled = first->atDestroyed = c.meddle;
    // Throws away the notices of creation, which are not what is counted here.
    Calls();
    c.end();
    Loop::RunSteps(1);
    Lines calls = Calls();
    // The order of the notices differs from case to case and is not tested, only their number.
    std::sort(calls.begin(), calls.end());
    EXPECT_EQ(calls, (Lines{"1.destroyed", "1.disabled", "2.destroyed", "2.disabled"}));
    Scene::Clear();
  }
}

TEST_F(SceneTest, WhatIsAddedToSomethingThatEndsGoesWithIt) {
  struct Clinger : Component {
    Ref<Node> other;
    void OnDestroyed() override {
      // Three ways to cling to a node that is ending: a new component, a new child, and a living
      // node moved below it. The first two never began and so hear nothing; the third was alive
      // and gets its regular end.
      GetNode().Add<Recorder>();
      Node::Create("new", &GetNode())->Add<Recorder>();
      other->SetParent(&GetNode());
    }
  };
  Node* other = Node::Create("other");
  other->Add<Recorder>();
  auto* clinger = Node::Create("node")->Add<Clinger>();
  clinger->other = other;
  Calls();
  clinger->GetNode().Destroy();
  EXPECT_EQ(Calls(), (Lines{"r.disabled", "r.destroyed"})) << "the other's; the new ones never began";
  Loop::RunSteps(2);
  EXPECT_EQ(Calls(), Lines{});
}

TEST_F(SceneTest, AFailingCallbackIsLoggedAndTheRestStillRuns) {
  struct Faulty : Component {
    void OnFrame() override { throw std::runtime_error("no luck"); }
  };
  Node::Create("a")->Add<Faulty>();
  Node::Create("b")->Add<Recorder>();
  LogCapture log;
  Loop::RunSteps(1);
  EXPECT_TRUE(log.Has("OnFrame failed: no luck"));
  // The recorder comes after the faulty node, so its "late" at the end shows that the step went on
  // past the exception.
  EXPECT_EQ(s_calls.back(), "r.late");
}

TEST_F(SceneTest, ReparentingKeepsTheWorldPlaceOrTheLocalOne) {
  Node* left = Node::Create("left");
  left->SetLocalPosition({10, 0});
  left->SetLocalAngle(90);
  left->SetLocalScale(2);
  Node* node = Node::Create("node");
  node->SetLocalPosition({4, 5});

  // The node stays at (4, 5) in the world, which is (-6, 5) from the parent. Turned back by 90
  // degrees that is (5, 6), and halved for the scale of 2 it gives the local place (2.5, 3).
  node->SetParent(left);
  EXPECT_NEAR(node->Position().x, 4, 1e-4);
  EXPECT_NEAR(node->Position().y, 5, 1e-4);
  EXPECT_NEAR(node->WorldScale().x, 1, 1e-4);
  EXPECT_NEAR(node->LocalPosition().x, 2.5, 1e-4);
  EXPECT_NEAR(node->LocalPosition().y, 3, 1e-4);

  // With false the local place is kept instead, so (2.5, 3) now becomes the place in the world.
  node->SetParent(nullptr, false);
  EXPECT_NEAR(node->Position().x, 2.5, 1e-4);
  EXPECT_THROW(left->SetParent(left), std::logic_error);
}

TEST_F(SceneTest, OnlyWhatAskedToBeKeptSurvivesASceneChange) {
  Node::Create("kept")->KeepOnSceneChange();
  Node::Create("gone");
  Scene::Change();
  ASSERT_EQ(Scene::Roots().size(), 1u);
  EXPECT_EQ(Scene::Roots()[0]->Name(), "kept");
}

TEST_F(SceneTest, ATemplateFillsFieldsBeforeCreatedAndPointsIntoItsCopy) {
  Content::AddBuiltIn("templates/Inner", R"({"name": "Inner", "components": {"Recorder": {"label": "inner"}},
      "children": [{"name": "Leaf", "components": {"Recorder": {"label": "leaf", "target": ""}}}]})");
  Content::AddBuiltIn("templates/Card",
                      R"({"name": "Card", "components": {"Recorder": {"target": "Box/Leaf"}},
      "children": [{"use": "Inner", "name": "Box", "at": {"Leaf": {"Recorder": {"label": "changed"}}}}]})");
  Node* card = Instantiate("Card");
  ASSERT_TRUE(card);
  // The labels are already the ones from the templates when "created" is noted, including
  // "changed", which Card puts over Inner's own "leaf".
  EXPECT_EQ(Calls(), (Lines{"r.created", "inner.created", "changed.created", "r.enabled", "inner.enabled",
                            "changed.enabled"}));
  Node* leaf = card->Find("Box/Leaf");
  EXPECT_EQ(card->Get<Recorder>()->target.Get(), leaf);
  // A path starts at the root of the template it is written in. Leaf's comes from Inner, whose
  // root is called Box here, so it ends at Leaf's parent and not at Card.
  EXPECT_EQ(leaf->Get<Recorder>()->target.Get(), leaf->Parent());

  Node* copy = CopyNode(*card, nullptr);
  // References inside the copied tree must point to the copy's own nodes, not back into the
  // original.
  EXPECT_EQ(copy->Get<Recorder>()->target.Get(), copy->Find("Box/Leaf"));
  EXPECT_EQ(copy->Find("Box/Leaf")->Get<Recorder>()->label, "changed");
}

TEST_F(SceneTest, AMistakeInATemplateIsNamedWithItsLine) {
  struct Case {
    const char *text, *reason;
  };
  const Case cases[] = {
      {"{\"name\": \"a\",\n\"colour\": 1}", "Bad:2: \"colour\" is not known here"},
      {"{\"components\": {\n\n\"Nothing\": {}}}", "Bad:3: there is no component \"Nothing\""},
      {"{\"components\": {\"Recorder\": {\n\"label\": 7}}}", "Bad:2: \"label\": a text was expected"},
      {"{\"components\": {\"Recorder\": {\n\"target\": \"x/y\"}}}", "Bad:2: nothing fits the path \"x/y\""},
      {"{\"use\": \"Bad\"}", "this template uses itself"},
  };
  for (const Case& c : cases) {
    Content::Reset();
    Content::AddBuiltIn("templates/Bad", c.text);
    LogCapture log;
    EXPECT_EQ(Instantiate("Bad"), nullptr);
    EXPECT_TRUE(log.Has(c.reason)) << c.text << (log.Lines().empty() ? "" : log.Lines()[0].text);
    // A template that fails halfway must not leave the nodes it had already made in the scene.
    EXPECT_TRUE(Scene::Roots().empty());
  }
}

}  // namespace
