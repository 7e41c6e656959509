// Adds coordinate systems to the part of a document.
#pragma once

#include "KU/Document.h"
#include "QvSrv/WorkFeature/UCSRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

// As typed: three offsets from the origin of the part, and three angles. None is 0.
inline void AddCoordinateSystem(ZOxSceneDoc& document, const std::array<const wchar_t*, 6>& values)
{
    QVxCGUCSRequestData data;
    data.Init(KYxComponent::Of(document.GetTQuDb())->GetFragment());
    for (size_t i = 0; i < values.size(); ++i)
        data.SetText(QVxCGUCSRequestData::EValue(i), values[i] ? values[i] : L"");
    EXPECT_TRUE(document.ProcessChangeRequest(*MakeCounted<QVxCGUCSRequest>(&data)).IsOk());
}
