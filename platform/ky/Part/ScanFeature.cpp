/*
 * Registers the abstract base of scan features and defines its constructor.
 */
#include "ky/Part/ScanFeature.h"

TQU_META_IMPL(KYxScanFeature, KYxFeature)

KYxScanFeature::KYxScanFeature() = default;
