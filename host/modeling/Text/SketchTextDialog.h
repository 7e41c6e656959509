// What the dialogs of sketch texts offer here.
#pragma once

#include "MFC/String.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Util/StandardUIUtil.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyle.h"

// A height that is typed without a unit has that of the list. In inches the dialogs have one of their own.
inline std::vector<CString> GetSketchTextSizes(const ZOxSceneDoc& document)
{
    if (QVxUnitUtil::IsImperialUnit(KYxUnitManager::Of(document.GetTQuDb())->System().Length()))
        return {};
    return {L"1.8 mm", L"2.5 mm", L"3.5 mm", L"5 mm", L"7 mm"};
}

// Those of geometric tolerances. The document gets their font with the first one that is used.
inline void FillSymbols(QVxCharInfo& symbols)
{
    QVxStandardUIUtil::GetAllZygdtCharacters(MakeCounted<ZExTextStyleWrapper>(nullptr, -1), symbols, true);
}
