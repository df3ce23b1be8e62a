// Bars and rings that only templates use: where they stand, how they get there, and whom they tell.
#include <gmock/gmock.h>

#include "engine/content/Template.h"
#include "engine/draw/Picture.h"
#include "engine/text/Language.h"
#include "support/Windows.h"
#include "ui/core/GUIManager.h"
#include "ui/widgets/progress/GUICircleProgress.h"
#include "ui/widgets/progress/GUICurveHeadProgress.h"
#include "ui/widgets/progress/GUIFillProgressBar.h"
#include "ui/widgets/progress/GUIProgress.h"
#include "ui/widgets/progress/GUISliceProgressBar.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace {

using engine::Node;
using namespace ui;

struct ProgressBarsTest : tests::Windows {
  Node* canvas = engine::Scene::Find("UIRoot/CanvasMain");
  Node* Make(const char* json) {
    engine::Content::AddBuiltIn("templates/Piece", json);
    return engine::Load<engine::Template>("Piece")->Instantiate(canvas);
  }
  std::string told;
  // Gives a callback that appends its text to told, so one comparison checks which callbacks came,
  // how often and in what order.
  std::function<void()> Tell(std::string text) {
    return [this, text = std::move(text)] { told += text; };
  }
};

TEST_F(ProgressBarsTest, RoundEndsSlideInBeforeTheHeadStretches) {
  Node* node = Make(R"({ "components": { "RectTransform": {}, "GUIFillProgressBar": { "BGWidth": 200,
      "SliderEdgeOffset": 6, "ProgressHandleGroupRect": "Ends", "ProgressTailHandle": "Ends/Tail",
      "ProgressHeadHandle": "Ends/Head" } },
    "children": [ { "name": "Ends", "components": { "RectTransform": {} }, "children": [
      { "name": "Tail", "components": { "Image": {} } }, { "name": "Head", "components": { "Image": {} } } ] } ] })");
  auto* bar = node->Get<GUIFillProgressBar>();
  const auto end = engine::Sprite::Create(engine::Texture::Create(engine::Picture(23, 20)));
  // The 23 of the expected widths comes from this picture, so it has to be set before the bar is
  // shown.
  bar->ProgressTailHandle->sprite = bar->ProgressHeadHandle->sprite = end;

  struct Case {
    float share, place, headWidth;
  };
  // Two ends of 23 less the offset of 6 need 40 of the 200, a share of 0.2. Below that the group
  // slides: at 0.1 it stands at 20 - 40 = -20. Above it the head grows evenly from 23 to 200 - 23
  // = 177, so 0.6, half way between 0.2 and 1, gives 100. A share over 1 counts as 1.
  for (const Case& c : {Case{0, -40, 23}, {0.1f, -20, 23}, {0.2f, 0, 23}, {0.6f, 0, 100}, {3, 0, 177}}) {
    SCOPED_TRACE(c.share);
    bar->ShowPercentDirectly(c.share);
    EXPECT_NEAR(bar->ProgressHandleGroupRect->GetAnchoredPosition().x, c.place, 0.01f);
    EXPECT_NEAR(bar->ProgressHeadHandle->Rectangle().Size().x, c.headWidth, 0.01f);
  }

  for (const auto type : {GUIFillProgressBar::ChangingType::Lerp, GUIFillProgressBar::ChangingType::Linear}) {
    told.clear();
    float last = 0;
    bar->SetMoveType(type).SetPercentAction([&](float share) { last = share; });
    // 2.3 means two full laps and then 0.3. Each of these three stretches has its own callback,
    // and the share reported last is the rest, not 2.3.
    bar->ShowMultiplePercent(2.3f, 0.2f, {Tell("first "), Tell("second "), Tell("there")});
    Wait(0.1f);
    EXPECT_EQ(told, "");
    Wait(3);
    EXPECT_EQ(told, "first second there");
    EXPECT_FLOAT_EQ(last, 0.3f);
  }
}

TEST_F(ProgressBarsTest, APictureFillsUpLapAfterLap) {
  Node* node = Make(R"({ "components": { "Image": {}, "GUISliceProgressBar": { "FillProgressImg": "" } } })");
  auto* bar = node->Get<GUISliceProgressBar>();
  const auto shown = [&] { return *bar->FillProgressImg->fillAmount; };
  // The picture starts full and goes down to 0.3 in 0.9 seconds. After half a second it stands
  // near 1 - 0.7 × 0.5 / 0.9 = 0.61.
  bar->ShowPercent(0.3f, 0.9f, Tell("down "));
  Wait(0.5f);
  EXPECT_NEAR(shown(), 0.6f, 0.05f);
  Wait(0.6f);
  EXPECT_FLOAT_EQ(shown(), 0.3f);
  // From 0.3 the picture passes the full mark twice, and "lap " is told both times. It then stops
  // at 0.4, and only there comes the callback for the end.
  bar->ShowPercent(2.4f, 0.3f, Tell("there "), Tell("lap "));
  Wait(2);
  EXPECT_EQ(told, "down lap lap there ");
  EXPECT_NEAR(shown(), 0.4f, 0.001f);
  bar->ShowPercent(0.6f, 0.3f);  // a short move after laps is a plain one again
  Wait(2);
  EXPECT_FLOAT_EQ(shown(), 0.6f);
}

TEST_F(ProgressBarsTest, ARingTurnsItsHeadAndTellsWhatItPasses) {
  Node* node = Make(R"({ "components": { "Image": { "type": "Filled" },
      "GUICircleProgress": { "Head_rect": "Head", "Origin_FillAmount": 0.1, "Destination_FillAmount": 0.9,
        "Destination_Head_ZRotateValue": -180 } },
    "children": [ { "name": "Head", "components": { "RectTransform": {} } } ] })");
  auto* ring = node->Get<GUICircleProgress>();
  const auto filled = [&] { return *node->Get<engine::Image>()->fillAmount; };
  // The share is spread between the two fill amounts: 0.1 + 0.5 × 0.8 = 0.5. The head turns by
  // half of -180, and -90 reads as 270 in Euler angles.
  ring->ProgressShow({.TarValue = 0.5f});
  EXPECT_FLOAT_EQ(filled(), 0.5f);
  EXPECT_NEAR(node->Find("Head")->Rotation().ToEuler().z, 270, 0.01f);
  // This close to either end the ring is shown quite empty or quite full, without the 0.1 and 0.9
  // of its range, and the head is hidden.
  for (const auto& [share, fill] : {std::pair{0.005f, 0.0f}, {0.995f, 1.0f}}) {
    ring->SetAmount(share);
    EXPECT_FLOAT_EQ(filled(), fill);
    EXPECT_FALSE(node->Find("Head")->IsActive());
  }

  // So fast that single steps are larger than what counts as near.
  ring->ProgressShow({.TarValue = 1,
                      .HasProgress = true,
                      .LinearChange = true,
                      .LinearTotalTime = 0.1f,
                      .EndAction = Tell("there"),
                      .ProgressDoing = {{0.5f, Tell("half ")}, {0.52f, Tell("more ")}, {1, Tell("all ")}}});
  Wait(0.2f);
  // 0.5 and 0.52 can fall into the same step. Neither may be skipped, they come in rising order,
  // and the end action waits until the one at 1 was told.
  EXPECT_EQ(told, "half more all there");

  node->Get<engine::Image>()->type = engine::ImageType::Simple;
  // On a picture that isn't of the filled type the amount stays at 1 and doesn't go to 0.5.
  ring->ProgressShow({.TarValue = 0.5f});
  EXPECT_FLOAT_EQ(filled(), 1);
}

TEST_F(ProgressBarsTest, ABarWithACountShowsItsGainAndGoes) {
  auto* bar = GUIManager::Instance().AddUIItem<GUICurveHeadProgress>(canvas);
  ASSERT_TRUE(bar);
  const auto text = [&] { return *bar->ProgressTxt_simple->text; };
  bar->ShowPercentDirectly(1, 5);
  EXPECT_EQ(text(), "1/5");
  // The gain to 7 is cut to the 5 that the bar holds before it moves. So half way it shows (1 + 5)
  // / 2 = 3, where a run towards 7 would show 4.
  bar->ShowPercent(1, 7, 5, Tell("gone"));
  Wait(0.5f);
  EXPECT_EQ(text(), "3/5");
  Wait(0.6f);
  EXPECT_EQ(text(), "5/5");
  EXPECT_FLOAT_EQ(bar->FillProgressImg->Rectangle().Size().x, bar->MaxWidth);
  // The full bar stays in sight for a moment. The callback comes when that is over, and the bar is
  // hidden by then.
  EXPECT_EQ(told, "");
  Wait(0.5f);
  EXPECT_EQ(told, "gone");
  EXPECT_TRUE(bar->IsHidden());
}

TEST_F(ProgressBarsTest, AHeadMovesAlongWithTheFill) {
  Node* node =
      Make(R"({ "components": { "Image": {}, "GUIProgress": { "m_head": "Head", "m_guiSlider": "Gathered",
        "MinWidth": 0.1, "MaxWidth": 0.9, "Head_Oripos": -50, "Head_Tarpos": 50, "Head_Ypos": 7 } },
    "children": [ { "name": "Head" }, { "name": "Gathered", "components": { "Image": { "fillAmount": 0.2 } } } ] })");
  auto* bar = node->Get<GUIProgress>();
  const auto filled = [](Node* of) { return *of->Get<engine::Image>()->fillAmount; };
  // At 0 there is nothing for the head to stand on, so it is hidden.
  bar->SliderShow(0);
  EXPECT_FALSE(node->Find("Head")->IsActive());
  bar->SliderShow(0.75f, true, Tell("there "), 0.25f, {}, true);
  Wait(0.25f);
  EXPECT_NEAR(filled(node), 0.5f, 0.03f);
  Wait(0.4f);
  // MinWidth and MaxWidth bound the fill: 0.1 + 0.75 × 0.8 = 0.7. The head takes the plain share
  // between its own two ends: -50 + 0.75 × 100 = 25, at its fixed height of 7.
  EXPECT_FLOAT_EQ(filled(node), 0.7f);
  EXPECT_EQ(node->Find("Head")->LocalPosition(), engine::Vec3(25, 7, 0));

  bar->AccumulateSliderShow(0.8f, 0.5f, Tell("half "), Tell("all"));
  Wait(2);
  EXPECT_EQ(told, "there half all");
  // The second picture shows the plain share. Within the bounds of the first it would stand at
  // 0.74.
  EXPECT_NEAR(filled(node->Find("Gathered")), 0.8f, 0.01f);
}

struct EventBarTest : ProgressBarsTest {
  // The fields go into the ProgressBar object right after "fillRect", so they must be empty or
  // begin with a comma.
  ProgressBar* MakeBar(const std::string& fields) {
    return Make(
               (R"({ "components": { "RectTransform": { "size": [200, 20] }, "ProgressBar": { "fillRect": "Fill")" +
                fields +
                R"( } }, "children": [ { "name": "Fill", "components": { "RectTransform": { "anchor": "fill", "margin": 0 } } } ] })")
                   .c_str())
        ->Get<ProgressBar>();
  }
  // Measures the width that the fill really has, as a share of the 200 that MakeBar gives the bar.
  static float Shown(const ProgressBar* bar) {
    return engine::RectTransform::Of(*bar->GetNode().Find("Fill"))->Size().x / 200;
  }
  void OnValue(float value) { told += std::to_string(int(value)) + " "; }
};

TEST_F(EventBarTest, ShowsItsValueWithinItsRange) {
  struct Case {
    const char* fields;
    float value, stored, shown;
  };
  // Whole numbers round a half to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. A value
  // above the range is stored as its upper end, but one below is stored as it is and merely shown
  // as empty, or as 0.1 with enableMinStartValue. A range without length shows 0 and must not lead
  // to a division by zero.
  for (const Case& c :
       {Case{R"(, "valueRange": [0, 10], "enableWholeNumber": true)", 2.5f, 2, 0.2f},
        Case{R"(, "valueRange": [0, 10], "enableWholeNumber": true)", 3.5f, 4, 0.4f},
        Case{R"(, "valueRange": [0, 10])", -1, -1, 0}, Case{R"(, "valueRange": [0, 10])", 99, 10, 1},
        Case{R"(, "valueRange": [0.1, 1], "enableMinStartValue": true)", 0.05f, 0.05f, 0.1f},
        Case{R"(, "valueRange": [3, 3])", 3, 3, 0}}) {
    SCOPED_TRACE(testing::Message() << c.fields << c.value);
    auto* bar = MakeBar(c.fields);
    bar->SetValue(c.value, false);
    EXPECT_FLOAT_EQ(bar->Value(), c.stored);
    EXPECT_NEAR(Shown(bar), c.shown, 0.001f);
  }
  // Milestones hide a stretch each: the bar jumps over it when the value is there.
  auto* bar =
      MakeBar(R"(, "effectSetting": { "effectType": "MultiTarget", "multiTargetForbiddenValueRanges": [
      { "targetValue": 0.5, "valueRange": [0.4, 0.5] }, { "targetValue": 1, "valueRange": [0.9, 1] } ] })");
  // The values up to 0.5 share the 0.4 that lies before the first hidden stretch: 0.25 / 0.5 × 0.4
  // = 0.2. At 0.5 the bar leaps from 0.4 to 0.5. From there 0.75 gives 0.5 + 0.2 = 0.7, and 1
  // leaps over the second stretch.
  for (const auto& [value, shown] : {std::pair{0.25f, 0.2f}, {0.5f, 0.5f}, {0.75f, 0.7f}, {1.0f, 1.0f}}) {
    bar->SetValue(value, false);
    EXPECT_NEAR(Shown(bar), shown, 0.001f) << value;
  }
}

TEST_F(EventBarTest, MovesThereAndEndsWhateverHappens) {
  auto* bar = MakeBar(R"(, "valueRange": [0, 10], "enableWholeNumber": true)");
  // The test body belongs to a class derived from EventBarTest, so this is cast to the class that
  // OnValue is a member of.
  bar->onValueChanged.Add(engine::On<&EventBarTest::OnValue>(static_cast<EventBarTest*>(this)));
  bar->SetValueByTween(3, true, Tell("there "));
  Wait(0.5f);
  // exchange() hands over the text and empties it, so the next check starts afresh. On the way
  // each whole number is told once.
  EXPECT_EQ(std::exchange(told, {}), "1 2 3 there ");

  bar->SetValueByTween(10, true, Tell("end "));
  // Setting a value ends the running move at its goal: 10 is told without the steps between, then
  // comes its callback. The 4 itself is set silently because of false.
  bar->SetValue(4, false);
  EXPECT_EQ(std::exchange(told, {}), "10 end ") << "it ends before another value is set";

  // Who waits goes on, also when the move is cancelled or the bar destroyed.
  const auto await = [this](ProgressBar* waited) -> engine::Task<> {
    // The bar may be destroyed while this waits, so nothing after it may touch waited. The
    // coroutine reaches told through the lambda, which has to outlive it.
    co_await waited->SetValueByTweenAsync(9, false);
    told += "on ";
  };
  // The plus turns both lambdas into plain function pointers, as the list needs one type.
  // Destroying comes last because the bar can't be used after it.
  for (auto end : {+[](ProgressBar* b) { EXPECT_TRUE(b->CancelTween()); },
                   +[](ProgressBar* b) { b->GetNode().Destroy(); }}) {
    await(bar).Start();
    Wait(0.1f);
    EXPECT_EQ(told, "");
    end(bar);
    Wait(0.1f);
    EXPECT_EQ(std::exchange(told, {}), "on ");
  }
}

TEST_F(ProgressBarsTest, ARowAndItsBarAreReadFromTheRightInArabic) {
  const auto make = [&] {
    return Make(R"({ "components": { "RectTransform": { "size": [400, 100] }, "Row": {} }, "children": [
      { "name": "Icon", "components": { "RectTransform": { "anchor": "left", "position": [50, 0] } } },
      { "name": "Bar", "components": { "RectTransform": {}, "ProgressBar": { "fillRect": "Bar/Fill", "value": 0.25 } },
        "children": [ { "name": "Fill", "components": { "RectTransform": {} } } ] } ] })");
  };
  const auto placeOf = [](Node* row, const char* name) {
    return engine::RectTransform::Of(*row->Find(name));
  };
  Node* english = make();
  // The direction is taken over when the row is built, so the language is set just around make().
  // The English row stays as it was, and the Arabic one stays mirrored after the language is set
  // back.
  engine::CurrentLanguage = {"ar", "ar", true};
  Node* arabic = make();
  engine::CurrentLanguage = {};
  EXPECT_EQ(placeOf(english, "Icon")->AnchorMin().x, 0);
  EXPECT_EQ(placeOf(english, "Bar/Fill")->AnchorMax().x, 0.25f);
  EXPECT_EQ(placeOf(arabic, "Icon")->AnchorMin().x, 1);
  // The anchor goes from 0 to 1 and the offset changes its sign, so the icon keeps its 50 from the
  // edge, now the right one.
  EXPECT_EQ(placeOf(arabic, "Icon")->GetAnchoredPosition().x, -50);
  // A quarter that is filled from the right begins at 1 - 0.25 = 0.75.
  EXPECT_EQ(placeOf(arabic, "Bar/Fill")->AnchorMin().x, 0.75f);
  const auto markOf = [](Node* row) { return row->Find("Bar")->Get<ProgressBar>()->PlaceOf(0.25f); };
  EXPECT_LT(markOf(english), 0);
  EXPECT_EQ(markOf(arabic), -markOf(english)) << "a gift stands where the bar ends";
}

TEST_F(ProgressBarsTest, ARowThatAnotherTemplateChangesLiesInArabicAsIfWrittenOut) {
  engine::Content::AddBuiltIn("templates/Line",
                              R"({ "components": { "RectTransform": {}, "Row": {} }, "children": [
      { "name": "Icon", "components": { "RectTransform": { "anchor": "left", "position": [50, 0] } } } ] })");
  engine::CurrentLanguage = {"ar", "ar", true};
  // The changed position is written as for a row read from the left. It has to replace the 50
  // before the row is mirrored, or the icon would end at 80 and not at -80.
  const Node* row = Make(R"({ "use": "Line", "at": { "Icon": { "RectTransform": { "position": [80, 0] } } },
      "children": [ { "name": "Mark", "components": { "RectTransform": { "anchor": "right", "position": [-20, 0] } } } ] })");
  engine::CurrentLanguage = {};
  EXPECT_EQ(engine::RectTransform::Of(*row->Find("Icon"))->GetAnchoredPosition().x, -80);
  // A child that the outer template adds is mirrored with the rest: its right anchor of 1 becomes
  // 0.
  EXPECT_EQ(engine::RectTransform::Of(*row->Find("Mark"))->AnchorMin().x, 0);
}

}  // namespace
