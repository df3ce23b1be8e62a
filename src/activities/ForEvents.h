#pragma once
// The events themselves, a folder each in events/, write the names of their bases as if they were their own.
namespace activities {}
namespace events {
using namespace activities;
}
