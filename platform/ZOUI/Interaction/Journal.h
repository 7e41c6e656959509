// What the user does with the inputs of commands, as elements that can be played again. It is apart from the
// transcript, which holds what commands have changed.
#pragma once

#include "JAxShared/XmlElement.h"

class WAxEventArgs;
class WAxInput;
class WAxInteractor;

class WAxJournal
{
public:
    static void Start(); // with an empty one
    static bool IsRecording();
    static KUxXmlElement Get();  // what was recorded so far
    static KUxXmlElement Stop(); // the same, at the end

    // Makes the events happen to the interactor's inputs, up to the first that can't.
    static bool Play(const KUxXmlElement& journal, WAxInteractor& interactor, std::wstring* error);

    // For whoever hears an input's events first: the interactor, or the table in which the input stands.
    static void Record(WAxInput& input, WAxEventArgs& args);
};
