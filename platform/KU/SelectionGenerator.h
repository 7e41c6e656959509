// Registrations of the functions that make a selection for a model object named by program, browser or transcript.
#pragma once

#include "KU/Document.h"
#include "KU/PathedObject.h"

class JAxSelection;

// A static object of the module that knows the selections of one kind of object in one kind of document.
class KUxSelectionGenerator
{
public:
    using Maker = JAxSelection* (*)(KUxPathedObject); // null when it can't

    KUxSelectionGenerator(QOxDocument::EType documentType, KUx::ObjectTypeEnum objectType, Maker maker);
    KUxSelectionGenerator(const KUxSelectionGenerator&) = delete;
    KUxSelectionGenerator& operator=(const KUxSelectionGenerator&) = delete;
    ~KUxSelectionGenerator();

    static JAxSelection* Generate(QOxDocument::EType documentType, const KUxPathedObject& object);

private:
    uint64_t m_key;
    Maker m_maker;
};
