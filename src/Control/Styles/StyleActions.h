// What the styles editor does with one style, and the list of a collection with several.
#pragma once

#include "KU/StylesManager.h"

class CWnd;
class ZOxSceneDoc;

using ZOxStyles = std::vector<TQuRef<ZOxStyle>>;

bool IsPurgeable(const ZOxStyle& style);
// Asks when one of them is listed by a standard. False: the user wants to keep them.
bool ConfirmPurgeOfOffered(CWnd* window, const ZOxStyles& styles, bool withSubStyles);

bool HidesReplace(std::string_view collection); // its styles can't take each other's places

// Makes the style the active one of its collection. False: the user doesn't want to, or it has failed.
bool ActivateStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& style, CWnd* window);
