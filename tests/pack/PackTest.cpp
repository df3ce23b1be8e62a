/*
 * Packs small content folders, written anew for each test, and checks either the list of mistakes
 * or the package that comes out. A test writes its files, hands one road to Pack, and gets the
 * mistakes back as lines. Pack mounts the package just when that list is empty, so what is then
 * read through Content, Load or Data comes from the run before it. Calls of Pack in one test share
 * a cache unless they are given different names, and the tests on repeated packing rest on that.
 */
#include <gmock/gmock.h>

#include "config/ContentSource.h"
#include "config/GameTable.h"
#include "config/level/LevelScriptableData.h"
#include "config/RemoteConfig.h"
#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/content/Package.h"
#include "engine/draw/SheetShape.h"
#include "engine/Engine.h"
#include "experiments/LocalConfig.h"
#include "level/guides/NewbieGuideTable.h"
#include "pack/PackFixture.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

struct PackTest : tests::PackFixture {
  // The page on which a sprite lies, and its place there.
  SpriteData Data(const std::string& name) {
    // Reads the entry that the packer wrote, so places and widths are in pixels of the page and
    // not in the units of the JSON. A Pack without mistakes has to come first, as nothing is
    // mounted otherwise.
    SpriteData data;
    FromJson(Json::Parse(Content::Find("sprites/" + name).value_or("")), data);
    return data;
  }
};

TEST_F(PackTest, AllMistakesAreNamedInOneRun) {
  Write("looks.json", R"({
    "broken": { "with": { "icon": "⭐" },
                "layers": [{ "icon": "$icon", "sise": [4, 4] }] },
    "icon": { "with": { "icon": "⭐" }, "layers": [{ "icon": "$icon" }] }
  })");
  Write("sprites.json", R"({
    "A": { "sprites": {
      "good": "🍓",
      "unknownIcon": "🦄",
      "unknownLook": { "look": "nothing" },
      "unknownParameter": { "look": "icon", "size": 3 },
      "wrongKind": { "look": "icon", "icon": 3 },
      "pattern{": "🍓",
      "good": "⭐"
    } }
  })");
  Write("sprites/more.json", "{\n  \"B\": {,\n}");
  EXPECT_THAT(Pack(pack::PackSprites),
              ElementsAre("content/looks.json:3: \"sise\" is not known here, or stands twice",
                          "content/sprites.json:4: there is no icon \"🦄\"",
                          "content/sprites.json:5: there is no look \"nothing\"",
                          "content/sprites.json:6: the look \"icon\" has no \"size\"",
                          "content/sprites.json:7: \"icon\": a text was expected",
                          "content/sprites.json:8: \"pattern{\": \"}\" is missing",
                          "content/sprites.json:9: \"good\" stands at content/sprites.json:3 already",
                          testing::StartsWith("content/sprites/more.json:2: ")));
}

// A file and the folder of the same name make one table. The bytes must equal those of a single
// file with both texts, so the pieces are joined before they are encoded.
TEST_F(PackTest, TextsMayLieInPieces) {
  Write("texts/en.json", R"({ "10001": "Play" })");
  Write("texts/en/shop.json", R"({ "10002": "Buy" })");
  EXPECT_THAT(Pack(pack::PackTables), ElementsAre());
  const auto whole = config::EncodeContent("texts/en.json", R"({ "10001": "Play", "10002": "Buy" })");
  EXPECT_EQ(Content::Find(whole.name), whole.bytes);

  // A key that stands twice is reported in the later piece, with the line there, and doesn't
  // silently replace the first text. A value that is no text is found in the same run.
  Write("texts/en/again.json", "{\n  \"10001\": \"Again\"\n}");
  Write("texts/en/wrong.json", "{\n  \"10003\": true\n}");
  EXPECT_THAT(Pack(pack::PackTables),
              ElementsAre("content/texts/en/again.json:2: there is a \"10001\" already",
                          testing::StartsWith("content/texts/en/wrong.json:2: ")));
}

// No list of languages is written here: the file th.json is enough to make the language loadable.
TEST_F(PackTest, LanguagesAreThoseThatHaveTexts) {
  Write("texts/en.json", R"({"1": "Play"})");
  Write("texts/th.json", R"({"1": "แมวตัวนี้ <color=red>{0}</color>!"})");
  EXPECT_THAT(Pack(pack::PackTables), IsEmpty());
  config::GameTable::LoadMultilanguageTable("th");
  // Thai puts no spaces between words, so packing marks their ends with U+200B, where a line may
  // break. The three words get two marks; the tag and {0} must come through unchanged, or they
  // would no longer be recognised.
  EXPECT_EQ(config::GameTable::GetStr(1), "แมว\u200Bตัว\u200Bนี้ <color=red>{0}</color>!")
      << "with the ends of its words";
}

// Settings may be split like texts, so a feature can bring its own piece. The main RemoteTopics
// file is empty here, which shows that the poster comes from the folder. For remoteconfig the
// result is compared with the encoding of one file that has the members of both.
TEST_F(PackTest, FeaturesKeepTheirOwnRemoteSettings) {
  Write("settings/RemoteTopics.json", "{}");
  Write("settings/RemoteTopics/pinata.json", R"({ "poster-9zd9lfzve": { "event_time_id": "5801" } })");
  Write("tables/remoteconfig.json", R"({ "VERSION": 1 })");
  Write("tables/remoteconfig/hints.json", R"({ "BoostStepsRemindSwitch": true })");
  EXPECT_THAT(Pack(pack::PackTables), ElementsAre());
  EXPECT_THAT(std::string(Content::Find("settings/RemoteTopics").value_or("")), testing::HasSubstr("5801"));
  const std::string both = R"({ "VERSION": 1, "BoostStepsRemindSwitch": true })";
  EXPECT_EQ(Content::Find("tables/remoteconfig"), config::RemoteConfig::Encode(both));
}

// All three faults lie on one line of the file, so they are compared without regard to their
// order.
TEST_F(PackTest, ExperimentsThatNobodyCouldReadAreRefused) {
  Write("experiments.json", R"({"app": {"events": [5]}, "tests": {"poster-nobody": [{"ratio": "half"}]}})");
  EXPECT_THAT(Pack(pack::PackExperiments),
              testing::UnorderedElementsAre(testing::HasSubstr("a text was expected in place of 5"),
                                            testing::HasSubstr("no poster asks for \"poster-nobody\""),
                                            testing::HasSubstr("\"ratio\" is no whole number")));
  // The same file is written again without faults, and this time the package is mounted. Reading
  // the settings back takes both entries, the data and its key.
  Write("experiments.json",
        R"({"tests": {"poster-a00k1gbzn": [{"ratio": 20, "cases": {"A": {"blank": 1}}}]}})");
  EXPECT_THAT(Pack(pack::PackExperiments), ElementsAre());
  const auto config = experiments::LocalConfig::Decipher(*Content::Find("settings/localData"),
                                                         *Content::Find("settings/localKey"));
  EXPECT_EQ(config->TestSets.TopicIdToTestSets.at("poster-a00k1gbzn").at(0).Cases.at(0).CaseId, "A");
  // The content folder names a single poster, so more than 40 topics can't have come from there:
  // packing has to add them.
  EXPECT_GT(config->Topics.size(), 40u) << "a server may change each of them";
}

// Each table here has a reference that holds next to one that doesn't, so a check that complains
// too much fails as well. Reward 5802 is found although it lies in a piece of its table, while
// 5803 is nowhere. Product 11 exists and 12 doesn't; text 8 exists and 7 doesn't.
TEST_F(PackTest, APrizeAWareATextOrAWindowThatIsntThereIsNamed) {
  Write("tables/RewardTable.json",
        R"([{"ID": 5801, "RewardDatasGroup": [[{"rewardId": 11, "rewardNum": 3}]]}])");
  Write("tables/RewardTable/more.json",
        "[\n {\"ID\": 5802, \"RewardDatasGroup\": [[{\"rewardId\": 12, \"rewardNum\": 3}]]}\n]");
  Write("tables/BoostProductTable.json", R"([{"ID": 11, "NameId": 7}])");
  Write("tables/PinataTable.json",
        "[\n {\"id\": 1, \"reward_id\": 5802},\n {\"id\": 2, \"reward_id\": 5803}\n]");
  // A window counts as drawn when a template's name begins with its own: UICtrlPageOfEaster serves
  // UICtrlPage, but nothing begins with UICtrlPane.
  Write("tables/UICtrlConfig.json", R"([{"PrefabName": "UICtrlPage"}, {"PrefabName": "UICtrlPane"}])");
  Write("templates/UICtrlPageOfEaster.json", "{}");
  Write("texts/en.json", R"({"8": "Hammer"})");
  EXPECT_THAT(
      Pack(pack::PackTables),
      ElementsAre(
          "content/tables/BoostProductTable.json:1: \"NameId\": there is no 7 in texts/en",
          "content/tables/PinataTable.json:3: \"reward_id\": there is no 5803 in tables/RewardTable",
          "content/tables/RewardTable/more.json:2: \"rewardId\": there is no 12 in tables/BoostProductTable",
          "content/tables/UICtrlConfig.json:1: no window has a template \"UICtrlPane\""));
}

// No colour table is written, so it has to be derived from the "colors" lines: three colours in
// 000001 and four in 000002 give 3 and 4. The keys lose the leading zeros of the file names.
TEST_F(PackTest, WhatIsKnownOfAllLevelsFollowsFromTheirDrawings) {
  Write("levels/000001.txt", "moves 9\ncolors red green blue\ntarget red 3\nboard\n. . . .\n");
  Write("levels/000002.txt", "moves 9\ncolors red green blue yellow\ntarget red 3\nboard\n. . . .\n");
  EXPECT_THAT(Pack(pack::PackLevelTables), ElementsAre());
  const auto colors =
      config::EncodeContent("levels/LevelColorTable_enDefaultLevel.json", R"({ "1": 3, "2": 4 })");
  EXPECT_EQ(Content::Find(colors.name), colors.bytes);
}

// The scores come from the curve table and not from the drawing. The entry for level 12 has the
// scores [21, 38]; the first goes to the square score and the second to the score for a single
// colour, and both must be found in the packed level itself.
TEST_F(PackTest, ALevelKnowsWhatAUsualWinScores) {
  Write("levels/000012.txt", "moves 9\ncolors red green blue\ntarget red 3\nboard\n. . . .\n");
  Write("levels/LevelProgressCurveTable0.json",
        R"([{"level": 12, "moves": 9, "progress": [50, 100], "aims": [9, 9, 9], "scores": [21, 38]}])");
  ASSERT_THAT(Pack(pack::PackTables), ElementsAre());
  config::LevelScriptableData level;
  level.Read(*Content::Find("levels/000012"));
  EXPECT_EQ(level.CurLevelSquareScore, 21);
  EXPECT_EQ(level.CurLevelSameColorScore, 38);
}

// The five boards differ in what surrounds one swap: the r in the third column trades places with
// the g in the middle row, which makes r r r there. Whether packing plans that move depends on
// locks and walls. Block 16 shares its icon and target with 15, so both count as the obstacle of
// the lesson.
TEST_F(PackTest, ALessonShowsItsObstacleAndTheMoveThatDrawnPiecesPlan) {
  Write(
      "tables/BlockTable.json",
      R"([{"ID": 8, "Layer": 2}, {"ID": 9, "Layer": 2}, {"ID": 15, "Layer": 1, "IconId": 30015, "TargetId": 30015},
            {"ID": 16, "Layer": 2, "IconId": 30015, "TargetId": 30015}, {"ID": 14, "Layer": 3, "Match": 1, "ForbidSwitch": 1}])");
  Write("tables/ObstacleInfoTable.json",
        R"([{"ID": 15, "TitleID": 1, "DescID": 2, "InstructionPic": "grass_as_it_lies"}])");
  Write("tables/IconTable.json",
        R"([{"ID": 30015, "IconName": "grass"}, {"ID": 30016, "IconName": "grass_as_it_lies"}])");
  const std::string rules = "moves 9\ncolors red green blue\nlesson grass\ntarget red 3\nboard\n";
  Write("levels/000001.txt", rules + ". r# .  .\nr r  g  .\n.  . r, .\n");
  Write("levels/000002.txt", rules + ". .  r# .\nr r  g  .\n.  . .  .\n");
  Write("levels/000003.txt", rules + ". .    r .\nr r    g .\n_ {16} _ .\n");
  Write("levels/000004.txt", rules + ". .  .  .\nr r  g  .\n.  . ^r, .\n");
  Write("levels/000005.txt", rules + ". .  .  .\nr r# g  .\n.  . r  .\n");
  ASSERT_THAT(Pack(pack::PackLevelTables), ElementsAre());

  // The second part of a key is the step: 1 is the card that shows the obstacle, 2 is the move.
  level::NewbieGuideTable guides;
  guides.Load(*Content::Find("levels/NewbieGuideTable"));
  const auto* card = guides.Lookup(level::NewbieGuideTable::Key(1, 1));
  ASSERT_TRUE(card && card->IsFullGuide());
  // The picture named by InstructionPic wins over the icon of the block itself, which would be
  // 30015.
  EXPECT_EQ(card->FullScreenGuideIcon, 30016);
  const auto* move = guides.Lookup(level::NewbieGuideTable::Key(1, 2));
  ASSERT_TRUE(move);
  // Places are (row, column), counted from 0 at the top left. The hand takes the g at (1, 2) down
  // to the r at (2, 2); reading them as x and y would point at other cells.
  EXPECT_EQ(move->HandOriPos, Vec2(1, 2));
  EXPECT_EQ(move->HandTarPos, Vec2(2, 2));
  // Lit are the three cells of the coming row and the cell from which the missing piece arrives.
  EXPECT_THAT(move->HandleBoxPosLst, ElementsAre(Vec2(1, 0), Vec2(1, 1), Vec2(1, 2), Vec2(2, 2)));
  // In the third level the r comes from above, at (0, 2), and block 16 spreads over the lower row.
  // All three of its cells are lit, those drawn as "_" too, since the match beside it is what
  // strikes it.
  const auto* beside = guides.Lookup(level::NewbieGuideTable::Key(3, 2));
  ASSERT_TRUE(beside);
  EXPECT_THAT(beside->HandleBoxPosLst,
              ElementsAre(Vec2(0, 2), Vec2(1, 0), Vec2(1, 1), Vec2(1, 2), Vec2(2, 0), Vec2(2, 1), Vec2(2, 2)))
      << "with the whole of a large obstacle, whatever its state";
  // In level 2 the r that would have to move carries the lock.
  EXPECT_FALSE(guides.Lookup(level::NewbieGuideTable::Key(2, 2))) << "a locked piece can't be moved";
  // Here the locked r already lies in the row at (1, 1) and needn't move, so the lock doesn't
  // spoil the plan.
  EXPECT_TRUE(guides.Lookup(level::NewbieGuideTable::Key(5, 2))) << "but matched where it stands";
  EXPECT_FALSE(guides.Lookup(level::NewbieGuideTable::Key(4, 2))) << "none goes through a wall";
}

// Both roads work on the same Packing, so the clips in files are checked together with the presets
// of clips.json. Sound.json is accepted without parts of its own, because "pop" brings them;
// Faulty.json names a preset that isn't there.
TEST_F(PackTest, AClipMadeByHandMayStandOnAPreset) {
  Write("clips.json", R"({"presets": {"pop": {"parts": {"": {"scale": [[0, 0], [1, 1]]}}}}, "rules": []})");
  Write("clips/Sound.json", R"({"preset": "pop", "length": 0.5})");
  Write("clips/Faulty.json", R"({"preset": "plop"})");
  auto clips = [](pack::Packing& packing) { pack::PackMotion(packing), pack::PackAssets(packing); };
  EXPECT_EQ(Pack(clips), std::vector<std::string>{"content/clips/Faulty.json: there is no preset \"plop\""});
}

// A clip needs no file of its own: the rule "dog_*" covers dog_sits. The misspelt dgo_runs fits no
// rule, and is named with the line of the template that asks for it.
TEST_F(PackTest, AFigureWhoseClipIsMissingIsNamed) {
  Write("clips.json", R"({"presets": {}, "rules": [{"names": ["dog_*"], "length": 1}]})");
  Write("templates/Dog.json",
        "{ \"components\": {\n \"Animation\": { \"clips\": [\"dog_sits\", \"dgo_runs\"] } } }");
  auto both = [](pack::Packing& packing) { pack::PackMotion(packing), pack::PackTemplates(packing); };
  EXPECT_THAT(Pack(both), ElementsAre("content/templates/Dog.json:2: there is no clip \"dgo_runs\""));
}

// AUser takes in Bad, whose component is wrong, yet the mistake is listed once and under Bad,
// where it has to be corrected. Good shows that an Image without a sprite is allowed.
TEST_F(PackTest, TemplatesAreCheckedByMakingThem) {
  Write("templates/Good.json", R"({ "name": "Good", "components": { "Image": {} } })");
  Write("templates/Bad.json", R"({ "use": "Good",
    "children": [
      { "components": { "Imagge": {} } } ] })");
  Write("templates/AUser.json", R"({ "children": [{ "use": "Bad" }] })");
  Write("templates/Nameless.json", R"({ "components": {
    "Image": { "sprite": "nobodyDrewThis" } } })");
  EXPECT_THAT(Pack(pack::PackTemplates),
              ElementsAre("content/templates/Bad.json:3: there is no component \"Imagge\"",
                          "content/templates/Nameless.json:2: there is no \"nobodyDrewThis\" in sprites/"));
}

// Sizes in the JSON are units of the drawing; the scale turns them into pixels. With 1.5 the card
// of 100 by 60 becomes 150 by 90.
TEST_F(PackTest, SlicesAndUnitsFollowTheScale) {
  Write("sprites.json", R"({ "A": { "scale": 1.5, "quality": 100, "sprites": {
    "card": { "size": [100, 60], "slice": [20, 10, 30, 12], "layers": [{ "shape": "box", "fill": "#FF0000" }] },
    "star": { "size": [40, 40], "layers": [{ "icon": "⭐", "size": [20, 20], "at": [10, 0] }] }
  } } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  Asset<Sprite> card = Load<Sprite>("card");
  ASSERT_TRUE(card);
  EXPECT_EQ(card->PixelSize(), Vec2(150, 90));
  // The pixels per unit grow with the scale, 100 * 1.5 = 150, so a sprite keeps its size on the
  // screen whatever the scale of its sheet.
  EXPECT_EQ(card->PixelsPerUnit(), 150);
  // The slice is written as left, bottom, right, top. Times 1.5, the values 20, 10, 30 and 12
  // become 30, 15, 45 and 18.
  const Border& border = card->Borders();
  EXPECT_EQ(std::vector({border.left, border.bottom, border.right, border.top}),
            std::vector({30.f, 15.f, 45.f, 18.f}));

  // What is clear around a picture is cut off, and the sprite still knows its full size.
  Asset<Sprite> star = Load<Sprite>("star");
  EXPECT_EQ(star->PixelSize(), Vec2(60, 60));
  // The icon is 20 wide and its middle lies 10 to the right, so it begins at the centre of the
  // sprite. Its width is 20 * 1.5 / 150 = 0.2. The disc fills just half of the icon file, so the
  // clear ground around an icon must not count towards its size. The tolerances leave room for a
  // soft edge.
  EXPECT_NEAR(star->DrawnBounds().x, 0, 0.011f);
  EXPECT_NEAR(star->DrawnBounds().width, 0.2f, 0.021f);
}

// The parameters of "dot" have defaults, which a sprite may replace and another look may leave as
// they are. "$at" and "$side" are filled in before anything is painted.
TEST_F(PackTest, ALookTakesParametersAndStandsInOthers) {
  Write("looks.json", R"({
    "dot": { "with": { "at": [0, 0], "side": 8 }, "size": [40, 40],
             "layers": [{ "shape": "box", "at": "$at", "size": ["$side", "$side"], "fill": "#FFFFFF" }] },
    "frame": { "size": [40, 40], "layers": [{ "look": "dot", "at": [-12, 0], "scale": 0.5 }] }
  })");
  Write("sprites.json", R"({ "A": { "scale": 1, "quality": 100, "sprites": {
    "dot": { "look": "dot", "at": [10, 0] }, "frame": { "look": "frame" } } } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  // The middle of 40 is 20, and "at" moves it to 30; half of the side 8 to the left of that is 26.
  EXPECT_EQ(Data("dot").cutLeft, 26);
  EXPECT_EQ(Data("dot").width, 8);
  // Inside "frame" the dot is halved to 4 and moved to 20 - 12 = 8, so it begins at 6. The scale
  // acts on the size of the look, not on the place where it is put.
  EXPECT_EQ(Data("frame").cutLeft, 6);
  EXPECT_EQ(Data("frame").width, 4);
}

// Scaled textures mix neighbouring pixels, so a sprite that is filled to its border is continued
// for at least four pixels beyond it. The boxes are larger than their sprites, so that no soft
// edge of their own reaches the border.
TEST_F(PackTest, NeighboursOnAPageDontShineIntoEachOther) {
  Write("sprites.json", R"({ "A": { "scale": 1, "quality": 100, "sprites": {
    "red": { "size": [30, 30], "layers": [{ "shape": "box", "size": [40, 40], "fill": "#FF0000" }] },
    "blue": { "size": [30, 30], "layers": [{ "shape": "box", "size": [40, 40], "fill": "#0000FF" }] },
    "disc": { "size": [30, 30], "layers": [{ "shape": "ellipse", "fill": "#00FF00" }] }
  } } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  Asset<Picture> page = Load<Picture>("A1");
  auto expectAround = [&](const char* name, Picture::Pixel color) {
    SpriteData data = Data(name);
    for (int distance = 1; distance <= 4; ++distance) {
      EXPECT_EQ(page->At(data.x - distance, data.y + 15), color) << name << " " << distance;
      EXPECT_EQ(page->At(data.x + 15, data.y + data.height - 1 + distance), color) << name << " " << distance;
    }
  };
  expectAround("red", {255, 0, 0, 255});  // goes on, so that tiles meet without a seam
  expectAround("blue", {0, 0, 255, 255});
  // The disc touches its border at this height, yet its colour isn't carried on: two pixels
  // outside it the page is clear.
  EXPECT_EQ(page->At(Data("disc").x - 2, Data("disc").y + 15).a, 0);
}

// Each sprite stands for one case: covered to the edge, round corners, half clear, and a large
// frame around nothing.
TEST_F(PackTest, SheetsKnowWhereNothingShinesThroughAndWhereTheyAreEmpty) {
  Write("sprites.json", R"({ "A": { "scale": 1, "quality": 100, "sprites": {
    "page": { "size": [20, 60], "layers": [{ "shape": "box", "size": [30, 70], "fill": "#FF0000" }] },
    "card": { "size": [100, 100], "layers": [{ "shape": "box", "radius": 20, "fill": "#0000FF" }] },
    "glass": { "size": [60, 60], "layers": [{ "shape": "box", "fill": "#FFFFFF80" }] },
    "frame": { "size": [320, 320], "layers": [{ "shape": "box", "edge": { "width": 30, "fill": "#00FF00" } }] }
  } } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  const Asset<SheetShape> shape = Load<SheetShape>("A1");
  ASSERT_TRUE(shape);
  const auto solidIn = [&](const char* name) {  // of it, the part that is solid
    const SpriteData data = Data(name);
    float share = 0;
    // Takes the largest overlap with one rectangle instead of a sum, so rectangles that overlap
    // each other can't be counted twice. The share of a sprite thus lies between 0 and 1.
    for (const Rect& solid : shape->solid) {
      const Rect common =
          Common(solid, {float(data.x), float(data.y), float(data.width), float(data.height)});
      if (!common.IsEmpty())
        share = std::max(share, common.width * common.height / float(data.width * data.height));
    }
    return share;
  };
  EXPECT_EQ(solidIn("page"), 1) << "to its very edge";
  // With a radius of 20, a band across the card of 100 by 60 covers 0.6 of it, and a square set in
  // by about 6 on each side covers 0.78. No rectangle without the corners reaches 0.9.
  EXPECT_GT(solidIn("card"), 0.5f);
  EXPECT_LT(solidIn("card"), 0.9f) << "its corners are round";
  // The alpha 80 in its fill lets the ground through, so no part of the glass may be called solid.
  EXPECT_EQ(solidIn("glass"), 0);
  // The frame alone has a hole worth recording. Its four sides are kept as the filled parts, and
  // the middle can be left out when it is drawn.
  ASSERT_EQ(shape->airy.size(), 1u);
  EXPECT_EQ(shape->airy[0].place.x, float(Data("frame").x));
  EXPECT_EQ(shape->airy[0].filled.size(), 4u) << "its sides";
}

// The pattern a{1..30} makes thirty sprites, and "{1}" is the number of each: a7 is turned by 7
// and has a star 7 wide. So many different pictures would show it if their order or place varied
// between runs.
TEST_F(PackTest, TheSameContentGivesTheSameBytes) {
  std::string sprites = R"({ "A": { "sprites": { "a{1..30}": { "size": [50, 50], "layers": [
    { "icon": "⭐", "turn": "{1}", "shadows": [{ "blur": 6 }] }, { "shape": "star", "size": ["{1}", 20], "fill": "#FFFFFF" }] } } } })";
  Write("sprites.json", sprites);
  // Two names mean two caches, so the second run can't borrow from the first and has to paint
  // everything itself.
  ASSERT_THAT(Pack(pack::PackSprites, "one"), IsEmpty());
  ASSERT_THAT(Pack(pack::PackSprites, "two"), IsEmpty());
  auto first = Files::Read(Path("one.pack"));
  EXPECT_EQ(first, Files::Read(Path("two.pack")));

  // What was kept is used again, but not for other content.
  ASSERT_THAT(Pack(pack::PackSprites, "two"), IsEmpty());
  EXPECT_EQ(first, Files::Read(Path("two.pack")));
  // The nine characters of the old blur are replaced in the string and the same cache is used
  // again. If what is kept were found by name alone, the old shadow would come back and the bytes
  // would be equal.
  Write("sprites.json", sprites.replace(sprites.find("\"blur\": 6"), 9, "\"blur\": 2"));
  ASSERT_THAT(Pack(pack::PackSprites, "two"), IsEmpty());
  EXPECT_NE(first, Files::Read(Path("two.pack")));
}

// Counts the work through the lines of progress: a run that finds everything in the cache reports
// nothing.
TEST_F(PackTest, WhatChangedIsMadeAnewAndNothingElse) {
  const auto svg = [](const char* name, const char* color) {
    return engine::Format(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20">
      <g id="{}"><rect width="20" height="20" fill="{}"/></g></svg>)",
                          name, color);
  };
  const auto sounds = [](const char* note) {
    // Format reads single braces as places for values, so the braces of the JSON are doubled.
    return engine::Format(R"({{"sounds": {{"Plop": {{"layers": [{{"notes": "C4"}}]}},
                                           "Ping": {{"layers": [{{"notes": "{}"}}]}}}}, "rules": []}})",
                          note);
  };
  // Pack takes a plain function pointer, to which a lambda converts only if it captures nothing.
  // The list is therefore static, and each run has to clear it first.
  static std::vector<std::string> made;
  const auto road = [](pack::Packing& packing) {
    made.clear();
    packing.progress = [](const std::string& line) { made.push_back(line); };
    pack::PackMotion(packing), pack::PackSprites(packing);
  };
  Write("drawings/walnut.svg", svg("walnut", "#804000"));
  Write("drawings/penguin.svg", svg("penguin", "#000000"));
  Write("sounds.json", sounds("C5"));
  ASSERT_THAT(Pack(road), IsEmpty());
  EXPECT_THAT(made,
              ElementsAre("rendering 2 sounds", "painting penguin: 1 sprites", "painting walnut: 1 sprites"));
  // The same cache and unchanged files: no line may appear.
  ASSERT_THAT(Pack(road), IsEmpty());
  EXPECT_THAT(made, IsEmpty());
  // One of two drawings and one of two notes change, from C5 to E5. Plop and the walnut must stay
  // as they were kept.
  Write("drawings/penguin.svg", svg("penguin", "#202020"));
  Write("sounds.json", sounds("E5"));
  ASSERT_THAT(Pack(road), IsEmpty());
  EXPECT_THAT(made, ElementsAre("rendering 1 sounds", "painting penguin: 1 sprites"));
}

// A group of a drawing usually lies on the sheet named after its file, "beach1" being the first
// page. A pattern in sheets.json moves the groups that fit it, and leaves the others where they
// were.
TEST_F(PackTest, ADrawingThatIsSeenAloneLiesOnASheetOfItsOwn) {
  Write("drawings/beach.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20">
    <g id="beach_sea"><path d="M0 0H20V20H0Z"/></g><g id="beach_card_old"><path d="M0 0H10V10H0Z"/></g></svg>)");
  Write("sheets.json", R"({ "Postcards": "beach_card*" })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  EXPECT_EQ(Data("beach_sea").picture, "beach1");
  EXPECT_EQ(Data("beach_card_old").picture, "Postcards1");
  // A pattern that fits no drawing is a mistake, so a renamed drawing can't drop off its sheet
  // unnoticed.
  Write("sheets.json", R"({ "Postcards": "village_card*" })");
  EXPECT_THAT(Pack(pack::PackSprites), ElementsAre(testing::HasSubstr("no drawing is called village_card*")));
}

// "small" adds a second sprite with "_small" at the end of its name, instead of moving the first.
TEST_F(PackTest, ADrawingThatIsAlsoShownSmallHasACopyOnASmallSheet) {
  Write("drawings/season.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 100">
    <g id="season_ticket"><path d="M0 0H200V100H0Z"/></g><g id="season_sea"><path d="M0 0H200V100H0Z"/></g></svg>)");
  Write("sheets.json", R"({ "SeasonSmall": { "small": ["season_ticket"], "scale": 0.3 } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  EXPECT_EQ(Data("season_ticket").picture, "season1") << "the large one stays";
  const SpriteData small = Data("season_ticket_small");
  EXPECT_EQ(small.picture, "SeasonSmall1");
  // The drawing is 200 wide, and 200 * 0.3 = 60. Its pixels per unit shrink alike, to 30, so 60 /
  // 30 gives the same 2 units as the large one.
  EXPECT_EQ(small.width, 60);
  EXPECT_FLOAT_EQ(float(small.width) / small.pixelsPerUnit, 2)
      << "as wide as the large one where nobody gives it a size";
}

// The names ui_tennis_net and ui_tennis_box_lid stand nowhere in the content, so the patterns have
// to be matched when a sprite is loaded. Each entry has a width of its own, which tells which one
// answered.
TEST_F(PackTest, ANameWithoutASpriteShowsThatOfItsFamily) {
  Engine::Connect();
  Write("sprites.json", R"({ "A": { "scale": 1, "sprites": {
    "ui_tennis_*": { "size": [10, 10], "layers": [{ "icon": "⭐" }] },
    "ui_tennis_box_*": { "size": [20, 20], "layers": [{ "icon": "⭐" }] },
    "ui_tennis_box_{gold,silver}": { "size": [30, 30], "layers": [{ "icon": "⭐" }] },
    "ui_tennis_box_gold": { "size": [40, 40], "layers": [{ "icon": "⭐" }] }
  } } })");
  ASSERT_THAT(Pack(pack::PackSprites), IsEmpty());
  auto width = [](const char* name) {
    Asset<Sprite> sprite = Load<Sprite>(name);
    return sprite ? sprite->PixelSize().x : 0;
  };
  EXPECT_EQ(width("ui_tennis_net"), 10);
  // Both patterns with a star fit this name; the one with the longer written part wins.
  EXPECT_EQ(width("ui_tennis_box_lid"), 20) << "the pattern that says more comes first";
  EXPECT_EQ(width("ui_tennis_box_silver"), 30);
  EXPECT_EQ(width("ui_tennis_box_gold"), 40) << "a name written out comes before braces";
  // Nothing fits, so no sprite comes back and the width is 0.
  EXPECT_EQ(width("ui_golf_net"), 0);
}

}  // namespace
