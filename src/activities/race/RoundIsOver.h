#pragma once
// Tells who still plays a level for it that the time of a race's round is up.
//
//   SayRoundIsOver(22753);    // "This round of Kite Chase is over!"

namespace activities {

void SayRoundIsOver(int title);  // a text; not once the level is won, and not at home, where its page comes

}  // namespace activities
