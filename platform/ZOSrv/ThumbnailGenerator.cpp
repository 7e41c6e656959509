/*
 * Holds the one generator object, which is constructed at the first call.
 */
#include "ZOSrv/ThumbnailGenerator.h"

ZOxThumbnailGenerator* ZOxThumbnailGenerator::GetInstance()
{
    static ZOxThumbnailGenerator generator;
    return &generator;
}
