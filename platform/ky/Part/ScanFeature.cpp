#include "ky/Part/ScanFeature.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxScanFeature, KYxFeature)

KYxScanFeature::KYxScanFeature() = default;
