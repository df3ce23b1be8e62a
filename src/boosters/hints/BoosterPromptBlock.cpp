/*
 * Lays out the bubble for one booster above or below its cell, starts its opening animation, and
 * on Hide plays the closing one and recycles the block. Node lookups that find nothing are passed
 * over, so a part that is missing costs only that part.
 */
#include "boosters/hints/BoosterPromptBlock.h"

#include "config/GameTable.h"
#include "engine/motion/Animation.h"
#include "engine/text/TextRenderer.h"

namespace boosters {
namespace {

constexpr const char START_ANI[] = "boosterprompt_star", END_ANI[] = "boosterprompt_end";
constexpr int kUseThisText = 20291;

// These must equal the names of the child nodes, as Init compares them. Types not listed show the
// hammer.
std::string_view PartOf(ItemType type) {
  switch (type) {
    case ItemType::TNT:
      return "Tnt";
    case ItemType::CrossLine:
      return "CrossFirecracker";
    default:
      return "HammerMallet";
  }
}

}  // namespace

void BoosterPromptBlock::Init(ItemType type, bool isBelow) {
  constexpr float kFromCell = 1.9f, kBubble = 0.12f;  // its middle is not that of its picture
  // Above the cell the bubble sits at 1.9 and its ground at -0.12; below it both signs turn and
  // the ground is rotated by 180.
  const float side = isBelow ? -1 : 1;
  if (engine::Node* bubble = GetNode().Find("Icon_Obj")) bubble->SetLocalPosition({0, kFromCell * side, 0});
  if (engine::Node* ground = GetNode().Find("Icon_Obj/Nods/Ground")) {
    ground->SetLocalPosition({0, -kBubble * side, 0});
    ground->SetLocalAngle(isBelow ? 180 : 0);
  }
  engine::Node* boosters = GetNode().Find("Icon_Obj/Nods/Boosters");
  // The block comes from a pool and may have shown another booster before, so the other parts are
  // switched off too.
  for (engine::Node* booster : boosters ? boosters->Children() : std::vector<engine::Node*>()) {
    booster->SetActive(booster->Name() == PartOf(type));
  }
  engine::Node* text = GetNode().Find("Icon_Obj/Nods/UseThis_txt");
  if (auto* label = text ? text->Get<engine::TextRenderer>() : nullptr) {
    label->text = config::GameTable::GetStr(kUseThisText);
  }
  SetActive(true);
  if (auto* animation = GetNode().Get<engine::Animation>()) animation->Play(START_ANI);
}

void BoosterPromptBlock::Hide() {
  auto* animation = GetNode().Get<engine::Animation>();
  Recycle(animation ? animation->Play(END_ANI) : 0);
}

}  // namespace boosters
