// Shows which interface of a component a diagnosis is about: it becomes what is selected in the document in front.
#pragma once

class JAxDiagnosis;

struct QVxComponentInterfaceProbe
{
    static void AtomicInterfaceDefProbeFn(JAxDiagnosis* diagnosis, bool show); // otherwise nothing is selected
};
