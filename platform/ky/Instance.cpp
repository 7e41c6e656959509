#include "ky/Instance.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxInstance, KYxNode)

KYxInstance::KYxInstance() = default;
