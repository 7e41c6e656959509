// The scales and sides of design views, as the user reads and types them.
#pragma once

#include "ZOSrv/ThumbnailUtil.h"

#include <string>
#include <utility>
#include <vector>

using ViewOrientation = ZOxThumbnailUtil::ViewOrientationTypeEnum;

// Those that are offered, with their labels. The first is the default one, which the annotations have themselves.
const std::vector<std::pair<double, std::wstring>>& GetPredefinedAnnoScales();

// "1:20", "1/20", "0.05" and "0,05" are the same scale; blanks don't count. The text becomes what is shown of it. On
// refusal it stays as it was.
bool ParseAnnoScaleText(double& scale, std::wstring& text);
bool FormatAnnoScaleText(std::wstring& text, double scale, bool isDefault);

std::wstring OrientationTypeName(ViewOrientation type);
bool OrientationTypeFromName(const std::wstring& name, ViewOrientation& type);
std::vector<std::wstring> GetOrientationNames(); // that can be chosen, in their order
