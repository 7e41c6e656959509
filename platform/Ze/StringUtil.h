// The fonts of a model's texts, which go by the ids of the document's text styles.
#pragma once

#include <map>
#include <vector>

class KYxString;

class ZExStringUtil
{
public:
    static std::vector<int> ExtractFonts(const KYxString& text); // each once, the default one first
    // All at once, so that an id may be old and new.
    static void ReplaceFonts(KYxString& text, const std::map<int, int>& newIds);
};
