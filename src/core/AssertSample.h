#pragma once
namespace core {

// Whether this install reports DebugView::assertSampled, as one in ten does. Drawn once and kept: not before all that is
// kept has been read.
void ReadAssertSample();

}  // namespace core
