// What can have an appearance of its own in a document, of all that the user has selected.
#pragma once

#include "KU/SelectionSet.h"
#include "ky/Part/Appearances.h"

class KYxPart;
class ZOxSceneDoc;

// The view may show the document itself, or another one in which it is edited. What is selected of other documents, and
// isn't a component of this one, is left out.
std::vector<KYxPaintTarget> QVxFindPaintTargets(ZOxSceneDoc& document, const ZOxSelectionSet::List& selections);

// From the document down to the component that is selected, or to which belongs what is. False when it is elsewhere.
bool QVxFindPlace(ZOxSceneDoc& document, const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& place);

// Those without an appearance of their own. What the whole part gets is seen on them, and how its picture lies.
std::vector<TQuRef<KYxBody>> QVxFindBodiesLikePart(const KYxPart& part);

// What the assembly has painted of that component: itself, and what is in it.
std::vector<KYxPaintTarget> QVxFindPaintedIn(const TQuDatabase& assembly, const KYxPaintTarget& component);

// All faces there have appearances of their own, or those of their features: what the body gets can't be seen, nor what
// an assembly paints.
bool QVxCoversPaint(const KYxBody& body, const KYxOccurrencePath& place = {});
bool QVxCoversPaint(const KYxOccurrencePath& place);

// All that has an appearance of its own in the document, as clicks would select it in the window that shows it.
std::vector<SmartPtr<ZOxSelection>> QVxSelectPainted(ZOxSceneDoc& document);
