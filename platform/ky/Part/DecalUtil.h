// What is asked about pictures of a model.
#pragma once

class KYxPicture;

class KYxDecalUtil
{
public:
    static bool IsSketchPatternOccurrence(const KYxPicture& picture); // a pattern has made it
};
