// What the commands that give appearances admit where an assembly is shown.
#pragma once

class ZOxSceneDoc;
class ZOxSelectionFilter;

namespace QVxAppearanceFilters {
// Whatever is picked on a component in the view means the component. The browser has its bodies too.
void AddForAssembly(ZOxSelectionFilter& filter, ZOxSceneDoc* shownIn);
// Of a part that is edited there, only what belongs to that place. Its entry in the browser means all of it, as does a
// click on its meshes.
void AddForPartInPlace(ZOxSelectionFilter& filter, ZOxSceneDoc* part);
} // namespace QVxAppearanceFilters
