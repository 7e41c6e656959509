// Tells whether models are the same: a checksum is an XML text with the names, values and shapes of a model. It has no
// object numbers, so that a model that was made again has the same.
#pragma once

#include "JAxShared/XmlElement.h"

class ZOxSceneDoc;

struct ChecksumOptions
{
    bool hasProperties = false;
    bool hasAppearances = false;
    bool hasComponents = true; // what is in the components of an assembly
};

KUxXmlElement CalculateChecksum(const ZOxSceneDoc& document, const ChecksumOptions& options);

// The schema tells which elements and attributes a checksum can have, and how they are compared. The differences are
// the elements of the report, which is empty when there are none.
KUxXmlElement CompareChecksums(const KUxXmlElement& first, const KUxXmlElement& second, const KUxXmlElement& schema);
