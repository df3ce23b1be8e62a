#include "engine/draw/DrawOrder.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/Guard.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteMask.h"
#include "engine/scene/Node.h"
#include "engine/text/GlyphAtlas.h"

namespace engine {
namespace {

// A place in the order as one number: layer, order, distance. What is equal keeps the order in which it came.
struct Entry {
  uint64_t key;
  uint32_t item;  // a renderer's place in s_renderers, or a group's in s_groups with kGroup
};
constexpr uint32_t kGroup = 0x80000000;
constexpr uint32_t kNone = 0xFFFFFFFF;

struct Group {
  SortingGroup* component;
  uint32_t outer = kNone;  // in s_groups
  std::vector<Entry> entries;
};

struct Item {
  Renderer* renderer;
  uint32_t place;        // layer and order; a group's renderers have the group's
  uint32_t placeWithin;  // their own
  uint32_t group;
};

std::vector<Renderer*> s_renderers;  // in the order in which they were enabled; null where one has gone
size_t s_gaps = 0;
std::unordered_set<const Renderer*> s_arriving;  // nothing of them has been seen yet
std::vector<Group> s_groups;
std::unordered_map<const Node*, uint32_t> s_groupAt;
std::vector<SpriteMask*> s_masks;
uint32_t s_groupVersion = 1;  // another one when groups come, go or might have other renderers below them
std::vector<Entry> s_top, s_sorted;
std::vector<Item> s_items;

uint32_t PlaceOf(SortingLayer layer, int order) {
  return uint32_t(layer.Value() + 32768) << 16 | uint32_t(std::clamp(order, -32768, 32767) + 32768);
}

uint64_t KeyOf(SortingLayer layer, int order, float z) {
  // The furthest first. Rounded, so that the noise of nested transforms changes nothing.
  const float distance = std::clamp(z * 1024, -2e9f, 2e9f);
  return uint64_t(PlaceOf(layer, order)) << 32 | (0x7FFFFFFFu - uint32_t(std::lrintf(distance)));
}

// Stable, by key. Most frames find everything in order; the rest is sorted byte by byte.
void Sort(std::vector<Entry>& entries) {
  auto byKey = [](const Entry& a, const Entry& b) { return a.key < b.key; };
  if (std::is_sorted(entries.begin(), entries.end(), byKey)) return;
  if (entries.size() < 256) {
    std::stable_sort(entries.begin(), entries.end(), byKey);
    return;
  }
  uint64_t differing = 0;
  for (const Entry& entry : entries) differing |= entry.key ^ entries[0].key;
  s_sorted.resize(entries.size());
  for (int shift = 0; shift < 64; shift += 8) {
    if (!(differing >> shift & 255)) continue;
    uint32_t starts[256] = {};
    for (const Entry& entry : entries) ++starts[entry.key >> shift & 255];
    for (uint32_t sum = 0, i = 0; i < 256; ++i) sum += std::exchange(starts[i], sum);
    for (const Entry& entry : entries) s_sorted[starts[entry.key >> shift & 255]++] = entry;
    entries.swap(s_sorted);
  }
}

void NumberGroups() {
  s_groupAt.clear();
  for (uint32_t i = 0; i < s_groups.size(); ++i) s_groupAt[&s_groups[i].component->GetNode()] = i;
  ++s_groupVersion;
}

// The group of this node, or else of the nearest one above it.
uint32_t FindGroup(const Node* node) {
  for (; node && !s_groupAt.empty(); node = node->Parent()) {
    auto at = s_groupAt.find(node);
    if (at != s_groupAt.end()) return at->second;
  }
  return kNone;
}

void Flatten(const std::vector<Entry>& entries, uint32_t group, uint32_t groupPlace) {
  for (const Entry& entry : entries) {
    const auto place = uint32_t(entry.key >> 32);
    const uint32_t outerPlace = group == kNone ? place : groupPlace;
    if (entry.item & kGroup) {
      const uint32_t inner = entry.item & ~kGroup;
      Flatten(s_groups[inner].entries, inner, outerPlace);
    } else {
      s_items.push_back({s_renderers[entry.item], outerPlace, place, group});
    }
  }
}

bool IsWithin(uint32_t group, uint32_t outer) {
  while (group != kNone && group != outer) group = s_groups[group].outer;
  return group == outer;
}

// Whether a mask has a say over a renderer. One below a group acts only within that group.
bool Acts(const SpriteMask& mask, const Item& item) {
  const uint32_t group = FindGroup(&mask.GetNode());
  if (group != kNone && !IsWithin(item.group, group)) return false;
  if (!mask.isCustomRangeActive) return true;
  const uint32_t place = group == kNone ? item.place : item.placeWithin;
  return place > PlaceOf(mask.backSortingLayer, mask.backSortingOrder) &&
         place <= PlaceOf(mask.frontSortingLayer, mask.frontSortingOrder);
}

// What comes into the picture does so when all its sheets are there: a card, its words and its buttons at once. What is
// drawn apart, as a clock over a page, comes with what it lies on.
bool IsOnItsWay(Renderer& renderer, const DrawList& list) {
  if (!DoSheetsComeLater() || !s_arriving.contains(&renderer)) return false;
  for (const Node* at = renderer.GetNode().Parent(); at; at = at->Parent()) {
    if (Renderer* below = at->Get<Renderer>(); below && IsOnItsWay(*below, list)) return true;
  }
  static DrawList& trial = *new DrawList;
  trial.Start(list.View(), list.PixelsPerUnit());
  const GlyphAtlas::Order letters;
  renderer.Draw(trial);
  const bool isHere = AreSheetsHere(trial) && letters.IsHere();
  if (isHere && trial.BatchCount()) s_arriving.erase(&renderer);
  return !isHere;
}

}  // namespace

void DrawOrder::Add(Renderer& renderer) {
  s_arriving.insert(&renderer);
  renderer.m_place = uint32_t(s_renderers.size());
  renderer.m_groupVersion = 0;
  s_renderers.push_back(&renderer);
}

void DrawOrder::Remove(Renderer& renderer) {
  s_arriving.erase(&renderer);
  s_renderers[renderer.m_place] = nullptr;
  ++s_gaps;
}

void DrawOrder::Add(SortingGroup& group) {
  s_groups.push_back({&group, kNone, {}});
  NumberGroups();
}

void DrawOrder::Remove(SortingGroup& group) {
  std::erase_if(s_groups, [&](const Group& each) { return each.component == &group; });
  NumberGroups();
}

void DrawOrder::Add(SpriteMask& mask) { s_masks.push_back(&mask); }

void DrawOrder::Remove(SpriteMask& mask) { std::erase(s_masks, &mask); }

void DrawOrder::Settle() {
  if (s_gaps > 0) {
    std::erase(s_renderers, nullptr);
    for (uint32_t i = 0; i < s_renderers.size(); ++i) s_renderers[i]->m_place = i;
    s_gaps = 0;
  }
  static uint32_t treeVersion = 0;
  if (treeVersion != Node::TreeVersion()) ++s_groupVersion;
  treeVersion = Node::TreeVersion();
  for (Group& group : s_groups) {
    group.entries.clear();
    group.outer = FindGroup(group.component->GetNode().Parent());
  }

  s_top.clear();
  for (uint32_t i = 0; i < s_renderers.size(); ++i) {
    Renderer& renderer = *s_renderers[i];
    const Entry entry{
        KeyOf(renderer.sortingLayer, renderer.sortingOrder, renderer.GetNode().World().origin.z), i};
    if (s_groups.empty()) {
      s_top.push_back(entry);
      continue;
    }
    if (renderer.m_groupVersion != s_groupVersion) {
      renderer.m_group = FindGroup(&renderer.GetNode());
      renderer.m_groupVersion = s_groupVersion;
    }
    (renderer.m_group == kNone ? s_top : s_groups[renderer.m_group].entries).push_back(entry);
  }
  for (uint32_t i = 0; i < s_groups.size(); ++i) {
    const SortingGroup& group = *s_groups[i].component;
    auto& outer = s_groups[i].outer == kNone ? s_top : s_groups[s_groups[i].outer].entries;
    outer.push_back(
        {KeyOf(group.sortingLayer, group.sortingOrder, group.GetNode().World().origin.z), i | kGroup});
  }
  Sort(s_top);
  for (Group& group : s_groups) Sort(group.entries);
  s_items.clear();
  Flatten(s_top, kNone, 0);
}

int DrawOrder::Draw(DrawList& list, const ObjectFilter& filter, uint32_t cameraLayers) {
  const uint32_t nodeLayers = filter.nodeLayers ? filter.nodeLayers : cameraLayers;
  const auto first = uint32_t(filter.firstSortingLayer + 32768),
             last = uint32_t(filter.lastSortingLayer + 32768);
  std::vector<const SpriteMask*> acting, masks;  // over this renderer, and over the last one that asked
  MaskInteraction pushed = MaskInteraction::None;
  int count = 0;
  for (const Item& item : s_items) {
    Renderer& renderer = *item.renderer;
    const uint32_t layer = item.place >> 16;
    if (layer < first || layer > last || !(nodeLayers >> renderer.CameraLayer() & 1) ||
        !(filter.renderingLayers & renderer.renderingLayers)) {
      continue;
    }
    if (filter.materialPass != (renderer.material ? std::string_view(renderer.material->pass) : "")) continue;

    acting.clear();
    if (renderer.maskInteraction != MaskInteraction::None) {
      for (const SpriteMask* mask : s_masks) {
        if (nodeLayers >> mask->GetNode().Layer() & 1 && Acts(*mask, item)) acting.push_back(mask);
      }
    }
    if (renderer.maskInteraction != pushed || acting != masks) {
      if (pushed != MaskInteraction::None) list.PopMask();
      pushed = renderer.maskInteraction;
      masks = acting;
      std::vector<DrawList::MaskShape> shapes;
      for (const SpriteMask* mask : masks) mask->AddShape(shapes);
      if (pushed != MaskInteraction::None) {
        list.PushMask(std::move(shapes), pushed == MaskInteraction::VisibleInsideMask);
      }
    }
    const DrawList::Open before = list.WhatIsOpen();
    list.NextIsBy(renderer.GetNode());
    const bool isDrawn = Guarded("drawing", [&] {
      if (!IsOnItsWay(renderer, list)) renderer.Draw(list);
    });
    if (!isDrawn) list.CloseTo(before);
    ++count;
  }
  if (pushed != MaskInteraction::None) list.PopMask();
  return count;
}

}  // namespace engine
