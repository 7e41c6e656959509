// What the dialogs of sketch texts offer here.
#pragma once

#include "MFC/String.h"
#include "Util/StandardUIUtil.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyle.h"

inline const std::vector<CString> kSketchTextSizes = {L"1.8 mm", L"2.5 mm", L"3.5 mm", L"5 mm", L"7 mm"};

// Those of geometric tolerances. The document gets their font with the first one that is used.
inline void FillSymbols(QVxCharInfo& symbols)
{
    QVxStandardUIUtil::GetAllZygdtCharacters(MakeCounted<ZExTextStyleWrapper>(nullptr, -1), symbols, true);
}
