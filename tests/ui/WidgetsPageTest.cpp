// All widgets on one page, to be looked at: the picture lies in the folder "pictures" beside the test
// program.
#include "engine/content/Template.h"
#include "support/Pictures.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/effects/GUITextShowEffect.h"
#include "ui/effects/TextReveals.h"
#include "ui/guides/HoleMasks.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/lists/TabGroupController.h"
#include "ui/widgets/lists/TabSliderSwitch.h"
#include "ui/widgets/progress/ProgressBar.h"
#include "ui/widgets/UIDimGroup.h"

namespace {

using engine::Node;
using namespace ui;

// "use" puts in another template, and "at" changes nodes inside it by their path. Paths in
// components, such as Card/Tabs/Friends, start at the page and not at the node that holds them, so
// whoever moves or renames a node must change them too. The test finds List, Bar, On, Off and Buy
// below Card by these names. The text 7/12 is fixed and agrees with the bar only because the test
// sets the same numbers.
constexpr const char* kPage = R"({
  "name": "Page", "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "Image": { "color": "#7FCBF5" } },
  "children": [
    { "use": "Card", "name": "Card", "components": { "RectTransform": { "size": [960, 1560], "position": [0, -20] } },
      "children": [
        { "use": "Ribbon", "name": "Title", "components": { "RectTransform": { "anchor": "top", "position": [0, -5] } },
          "at": { "Label": { "Text": { "text": "Best Players" } } } },
        { "name": "Tabs", "components": { "RectTransform": { "anchor": "top", "position": [0, -200], "size": [740, 110] },
            "HorizontalLayout": { "controlWidth": true, "expandWidth": true, "controlHeight": true, "expandHeight": true },
            "TabGroupController": { "tabs": ["Card/Tabs/Friends", "Card/Tabs/Players", "Card/Tabs/Teams"], "layoutGroup": "Card/Tabs", "defaultTabIndex": 1 } },
          "children": [ { "use": "Tab", "name": "Friends", "at": { "Label": { "Text": { "text": "Friends" } } } },
                        { "use": "Tab", "name": "Players", "at": { "Label": { "Text": { "text": "Players" } } } },
                        { "use": "Tab", "name": "Teams", "at": { "Label": { "Text": { "text": "Teams" } } } } ] },
        { "use": "GUIInfiniteScrollView", "name": "List", "components": { "RectTransform": { "anchor": "top", "position": [0, -665] } } },
        { "use": "ProgressBar", "name": "Bar", "components": { "RectTransform": { "anchor": "bottom", "position": [-80, 380], "size": [580, 56] } } },
        { "name": "BarText", "components": { "RectTransform": { "anchor": "bottom", "position": [-80, 380], "size": [300, 56] },
            "Text": { "text": "7/12", "look": "Outlined", "fontSize": 46 } } },
        { "name": "Ring", "components": { "RectTransform": { "anchor": "bottom", "position": [310, 385], "size": [140, 140] },
            "Image": { "sprite": "ui_common_spinner", "color": "#E9C48C" } },
          "children": [ { "name": "Fill", "components": { "RectTransform": { "anchor": "fill", "margin": 0 },
            "Image": { "sprite": "ui_common_spinner", "type": "Filled", "fillOrigin": "Top", "color": "#4DBB2E" },
            "ProgressTrackMesh": { "inner": [[0, 0.33]], "outer": [[0, 0.47]] },
            "ProgressBar": { "type": "Circle", "fillRect": "Card/Ring/Fill", "value": 0.7 } } } ] },
        { "use": "TabSliderSwitch", "name": "On", "components": { "RectTransform": { "anchor": "bottom", "position": [-220, 230] } } },
        { "use": "TabSliderSwitch", "name": "Off", "components": { "RectTransform": { "anchor": "bottom", "position": [80, 230] } } },
        { "use": "EventIcon", "name": "Icon", "components": { "RectTransform": { "anchor": "bottom", "position": [310, 215] } },
          "at": { "Root_rect/TimePill/CountDownTime_txt": { "Text": { "text": "2d 4h" } } } },
        { "use": "ButtonGreen", "name": "Buy", "components": { "RectTransform": { "anchor": "bottom", "position": [0, 100], "size": [420, 130] }, "UIDimGroup": { "rootNodes": ["Card/Buy"] } } }
      ] } ] })";

// Here the paths start at the tab itself, even when it stands inside the page. Dark belongs to the
// normal state and Light to the chosen one; the label comes last, so it is drawn above both. The
// size is only a beginning, as the row of tabs on the page controls the width and height of its
// children.
constexpr const char* kTab = R"({ "name": "Tab",
  "components": { "RectTransform": { "size": [240, 110] }, "InvisibleGraphic": {}, "Button": {},
    "TabItemComponent": { "tabButton": "", "normalRoot": "Dark", "selectedRoot": "Light" } },
  "children": [
    { "name": "Dark", "components": { "RectTransform": { "anchor": "fill", "margin": [4, 0, 4, 12] }, "Image": { "sprite": "ui_listcellcommon_teamlist_brown_bg", "type": "Sliced" } } },
    { "name": "Light", "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "Image": { "sprite": "ui_common_tab_chosen", "type": "Sliced" } } },
    { "use": "Caption", "name": "Label", "components": { "Text": { "fontSize": 46 }, "FitContent": { "height": "None" } } } ] })";

// Medal and Rank share one place at the left: PlayerRow fills in one or the other. The names of
// the nodes are the paths that PlayerRow looks up, so the two have to change together.
constexpr const char* kRow = R"({ "name": "TestedRow",
  "components": { "RectTransform": { "size": [700, 120] }, "Image": { "sprite": "ui_listcellcommon_teamlist_brown_bg", "type": "Sliced" } },
  "children": [
    { "name": "Medal", "components": { "RectTransform": { "anchor": "left", "position": [70, 4], "size": [84, 84] }, "Image": { "raycastTarget": false } } },
    { "name": "Rank", "components": { "RectTransform": { "anchor": "left", "position": [70, 4], "size": [110, 70] }, "Text": { "look": "Outlined", "fontSize": 44 } } },
    { "use": "Caption", "name": "Name", "components": { "RectTransform": { "anchor": "fill", "margin": [150, 6, 220, 0] }, "FitContent": { "height": "None" }, "Text": { "align": "Left" } } },
    { "name": "ScoreBoard", "components": { "RectTransform": { "anchor": "right", "position": [-116, 4], "size": [180, 74] }, "Image": { "sprite": "", "type": "Sliced" } },
      "children": [ { "name": "Score", "components": { "RectTransform": { "anchor": "fill", "margin": 6 }, "Text": { "look": "Outlined", "fontSize": 40 } } } ] } ] })";

// Fills one row of the list. A few rows serve thousands of entries, so OnRefresh has to set
// everything that depends on Index, including what is to be hidden or empty; otherwise something
// of the entry shown before would remain.
struct PlayerRow : engine::Component, IInfiniteScrollViewItem {
  engine::RectTransform* Rect() const override {
    // A row that was destroyed gives null instead of a transform of a node that is gone.
    return IsAlive() ? engine::RectTransform::Of(GetNode()) : nullptr;
  }
  void OnRefresh() override {
    // Index counts from 0 and the rank from 1. Index 4 is rank 5, the player's own row, and 4 % 7
    // picks the name "You" to match. If one of these numbers changes, the others must follow.
    const int rank = Index + 1;
    const bool isSelf = rank == 5;
    GUIInfiniteScrollView::SetCellBoard(isSelf, "ui_listcellcommon_teamlist_brown_bg",
                                        Part<engine::Image>(""));
    GUIInfiniteScrollView::SetScoreBoard(isSelf, Part<engine::Image>("ScoreBoard"));
    auto* medal = Part<engine::Image>("Medal");
    // Set both ways, since a row that showed rank 2 may show rank 12 next and must lose its medal.
    medal->GetNode().SetActive(rank <= 3);
    medal->sprite = engine::Load<engine::Sprite>(std::string(GUIInfiniteScrollView::GetRankIcon(rank)));
    // The first three ranks show the medal in this place, so their number is emptied.
    Part<SimpleTextMeshPro>("Rank")->text = rank > 3 ? std::to_string(rank) : "";
    static const char* const kNames[] = {"Bella", "Otto", "Mina", "Captain Sock", "You", "Pip", "Juniper"};
    // Seven names repeat down the list. Index 11 is called "You" again, but only rank 5 gets the
    // board of the player's own row.
    Part<SimpleTextMeshPro>("Name")->text = kNames[Index % 7];
    // Falls by 37 from row to row, so the list looks sorted: 99000 at Index 0, 98852 at Index 4.
    Part<SimpleTextMeshPro>("ScoreBoard/Score")->text = std::to_string(99000 - 37 * Index);
  }
  template <class T>
  T* Part(const char* path) {
    // An empty path means the row's own node. Any other path must lead to a node of kRow, since
    // the result is used at once.
    return (*path ? GetNode().Find(path) : &GetNode())->Get<T>();
  }
};

// Letters and pictures under all effects.
constexpr const char* kEffectsPage = R"({
  "name": "Effects", "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "Image": { "color": "#7FCBF5" } },
  "children": [
    { "name": "Pattern", "components": { "RectTransform": { "anchor": "fill", "margin": 0 }, "GUIStaggeredImage": { "sprite": "ui_common_star", "color": "#FFFFFF40", "Step": [150, 130], "AlternateRowOffset": 75 } } },
    { "use": "LookedAt", "name": "Arc", "components": { "RectTransform": { "position": [0, 800] }, "Text": { "text": "Up and over the hill" }, "GUICircleText": { "Radius": 900 } } },
    { "use": "LookedAt", "name": "Valley", "components": { "RectTransform": { "position": [0, 600] }, "Text": { "text": "Down into the valley" }, "GUIArcText": { "Radius": -900 } } },
    { "use": "LookedAt", "name": "Round", "components": { "RectTransform": { "position": [-280, 350], "size": [0, 0] }, "Text": { "text": "Round and round we go!!! ", "fontSize": 50 }, "CurvedText": { "radius": 150, "letterSpacing": -14.4 } } },
    { "use": "LookedAt", "name": "Sunset", "components": { "RectTransform": { "position": [220, 470], "size": [560, 130] }, "Text": { "text": "Sunset" }, "ColorGradient": { "OneColor": "#FFF3B0", "TwoColor": "#F0568A" } } },
    { "use": "LookedAt", "name": "Rainbow", "components": { "RectTransform": { "position": [220, 340], "size": [560, 130] }, "Text": { "text": "Meadow" }, "ColorGradient": { "OneColor": "#A8EE62", "TwoColor": "#2A97E4", "m_Whole": "Whole", "m_GradientType": "LeftToRight" } } },
    { "use": "LookedAt", "name": "Shadowed", "components": { "RectTransform": { "position": [220, 210], "size": [560, 130] }, "Text": { "text": "Treasure", "look": "" }, "GradientTextShadow": { "topColor": "#FFE58A", "bottomColor": "#E0861A", "useEffect": true, "effectDistance": [8, -8] } } },
    { "name": "Disc", "components": { "RectTransform": { "position": [-380, 40], "size": [220, 220] }, "GUICircleImage": { "sprite": "ui_tab_areas" } } },
    { "name": "Lined", "components": { "RectTransform": { "position": [-110, 40], "size": [200, 200] }, "Image": { "sprite": "ui_common_gift", "preserveAspect": true }, "GUISpriteOutline": { "effectColor": "#27406B", "effectDistance": [7, 7] } } },
    { "use": "LookedAt", "name": "Links", "components": { "RectTransform": { "position": [250, 40], "size": [520, 200] }, "GUIText": { "text": "Win <quad index=36108 size=60 width=1 x=0 y=0 /> and read the <Click>rules</Click>", "font": "Baloo2-SemiBold", "fontSize": 50, "color": "#27406B", "ClickSymbol": true, "TextureMixedSymbol": true } } },
    { "use": "LookedAt", "name": "Popping", "components": { "RectTransform": { "position": [0, -160] }, "Text": { "text": "Letter by letter" }, "CommonBubbleTextEffect": { "textTime": 0.5, "textInterval": 0.08, "textCurve": [[0, 0], [0.6, 1.3], [1, 1]], "autoPlayDelayTime": -1 } } },
    { "use": "LookedAt", "name": "Told", "components": { "RectTransform": { "position": [0, -300] }, "Text": { "text": "Once upon a time there was" }, "CommonStoryTextEffect": { "fadeTime": 0.4 } } },
    { "use": "LookedAt", "name": "Typed", "components": { "RectTransform": { "position": [0, -440] }, "Text": { "text": "Typed by a careful cat" }, "GUITextShowEffect": { "m_textPro": ["Typed"], "m_textShowInterval": 0.05 } } },
    { "name": "Dark", "components": { "RectTransform": { "position": [-270, -740], "size": [500, 360] }, "HollowBlockMask": { "color": "#10254BB0" } } },
    { "name": "Light", "components": { "RectTransform": { "position": [270, -740], "size": [500, 360] }, "HollowBlockMask": { "color": "#10254BB0", "holeShape": "Rect", "radius": 30 } } }
  ] })";
// The common base of the sample texts on the effects page, which change its text and place and
// sometimes its size. It doesn't wrap, so a sample stays on one line however large its letters
// are.
constexpr const char* kLookedAt =
    R"({ "name": "LookedAt", "components": { "RectTransform": { "size": [1000, 150] },
  "Text": { "look": "Outlined", "fontSize": 84, "wrap": false } } })";

// Gives both tests a page to draw on and finds the folders beside the program. The order of the
// members matters: package is made from folder, so folder has to be declared first.
struct WidgetsPage : tests::Windows {
  tests::OffscreenPage page{1080, 1920};
  // On Linux this link leads to the running program, so the folders are found whatever directory
  // the tests are started from.
  const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const std::filesystem::path package = folder / "content" / "game.pack";

  void Keep(const char* name) const {
    // Does nothing if the folder is there already.
    std::filesystem::create_directories(folder / "pictures");
    // Captures what has been drawn up to now, so a test has to let some frames pass before it
    // calls this.
    engine::Files::Write((folder / "pictures" / name).string(), engine::Drawing::Capture().ToPng());
  }
};

TEST_F(WidgetsPage, CanBeLookedAt) {
  // The page needs packed content, which may not have been built. The test is then skipped rather
  // than failed.
  if (!std::filesystem::exists(package)) GTEST_SKIP() << "the content isn't packed";
  engine::Content::Mount(package.string());
  // All templates are added before the page is made, because the page uses Tab while it is being
  // instantiated and the list asks for TestedRow soon after.
  engine::Content::AddBuiltIn("templates/Tab", kTab);
  engine::Content::AddBuiltIn("templates/TestedRow", kRow);
  engine::Content::AddBuiltIn("templates/Page", kPage);
  Node* node = engine::Instantiate("Page", engine::Scene::Find("UIRoot/CanvasMain"));
  ASSERT_TRUE(node);
  Node& card = *node->Find("Card");

  auto* list = card.Find("List")->Get<GUIInfiniteScrollView>();
  // The template has only the looks; PlayerRow is added in code, and the list gets it as its item.
  const auto makeRow = [](Node* root) { return engine::Instantiate("TestedRow", root)->Add<PlayerRow>(); };
  list->InitWithIndex(10000, 0, makeRow);
  auto* bar = card.Find("Bar")->Get<ProgressBar>();
  // The range comes first, so that 7 is taken as 7 of 12, which is what the text on the bar says.
  bar->SetValueRange({0, 12});
  bar->SetValue(7, false);
  // Nobody listens to these two switches; they only show the two states side by side.
  card.Find("On")->Get<TabSliderSwitch>()->Init(true, EnSliderType::Music, {});
  card.Find("Off")->Get<TabSliderSwitch>()->Init(false, EnSliderType::Sound, {});
  card.Find("Buy")->Get<UIDimGroup>()->SetDim(true);
  // Lets the layout settle and the rows appear before anything is checked or captured.
  Wait(0.2f);

  // Ten thousand entries must not make ten thousand rows: the list keeps only about as many as can
  // be seen and uses them again.
  EXPECT_LE(list->Items().size(), 8u);
  // Comes from defaultTabIndex on the page. Unlike in the test of the tabs, the group starts by
  // itself here.
  EXPECT_EQ(card.Find("Tabs")->Get<TabGroupController>()->CurrentTabIndex(), 1);
  // The checks above don't end the test when they fail, so the picture is kept even then and can
  // help to find the reason.
  Keep("Widgets.png");
}

TEST_F(WidgetsPage, EffectsCanBeLookedAt) {
  if (!std::filesystem::exists(package)) GTEST_SKIP() << "the content isn't packed";
  engine::Content::Mount(package.string());
  tests::LoadTables({"IconTable"});
  engine::Content::AddBuiltIn("templates/LookedAt", kLookedAt);
  engine::Content::AddBuiltIn("templates/Effects", kEffectsPage);
  Node* node = engine::Instantiate("Effects", engine::Scene::Find("UIRoot/CanvasMain"));
  ASSERT_TRUE(node);
  // Counts the effects that have told their end. The callbacks hold a reference to this local
  // number, so all of them must have come before the test returns.
  int ends = 0;
  const auto count = [&] { ++ends; };
  // Both masks get the same hole, so the picture shows just the difference between the default
  // shape and the rectangle with round corners.
  node->Find("Dark")->Get<HollowBlockMask>()->SetHole({0, 0}, {300, 200});
  node->Find("Light")->Get<HollowBlockMask>()->SetHole({0, 0}, {300, 200});
  // The three effects start together, so one picture catches all of them halfway.
  node->Find("Popping")->Get<CommonBubbleTextEffect>()->PlayAnim(count);
  node->Find("Told")->Get<CommonStoryTextEffect>()->PlayAni(count);
  node->Find("Typed")->Get<GUITextShowEffect>()->InitStartPlay(count);
  // Long enough for some letters to be seen and too short for an end. By the numbers on the page,
  // the 16 letters and spaces of Popping need about 15 * 0.08 + 0.5 = 1.7 seconds, and the 22 of
  // Typed about 22 * 0.05 = 1.1.
  Wait(0.6f);
  EXPECT_EQ(ends, 0);
  Keep("Effects.png");
  // With the 0.6 seconds before, this makes 2.6, enough for the slowest effect.
  Wait(2);
  // Exactly three: each effect tells its end, and none does so twice.
  EXPECT_EQ(ends, 3);
}

}  // namespace
