// Messages of the appearances that a model has.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_APPEARANCE = 0x604B2915, // of every change of them
    // What a face can show instead of an appearance.
    MSG_QV_AS_PART = 0x604B2DC8,
    MSG_QV_AS_FEATURE = 0x604B2DC9, // given as a name: none of its own
    MSG_QV_AS_SURFACE = 0x604B2E08,
    MSG_QV_AS_BODY = 0x604B2E30,
    MSG_QV_NO_OWN_APPEARANCE = 0x604BA910, // given as a name: none of its own
    MSG_QV_FACES_COVER_PAINT = 0x604BA911,
    MSG_QV_FACES_COVER_BODY = 0x604BA912,
    MSG_QV_NOTHING_TO_PAINT = 0x604BA913,
    MSG_QV_NO_SUCH_APPEARANCE = 0x604BA914,
    MSG_QV_PAINTED_FACES_LOST = 0x604BA915,
};
