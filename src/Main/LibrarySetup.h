// What an area sets up when the library is loaded into the application, and takes down before it goes.
#pragma once

class QVxLibrarySetup
{
public:
    using Step = void (*)();

    // For static objects: the area's own file says it, and nobody else has to know.
    QVxLibrarySetup(Step attach, Step detach);

    static void AttachAll();
    static void DetachAll(); // the last one first
};
