#pragma once

/// Marks what clients of the library can link against; everything else stays hidden inside it.
#define VEXMORA_API __attribute__((visibility("default")))
