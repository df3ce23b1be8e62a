#pragma once
// Rows that name rows of other tables, or windows: a prize, a ware, a text. Of one that isn't there the game gives, sells,
// says or shows nothing, and nobody would notice.
#include "paint/Packing.h"

namespace pack {

// Of all tables. By its name a column tells what it names: "reward_id", "ShopIds", "TitleID".
void CheckRowLinks(Packing& packing);

}  // namespace pack
