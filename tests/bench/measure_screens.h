#pragma once

#include "core/login/data_folder.h"
#include "platform/windows/style.h"
#include "support/database/test_session.h"

#include <benchmark/benchmark.h>

// Runs the measurements of a file as a logged-in user: on the sample database, or on that of a data folder
// when the command line names one.
inline int measureScreens(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    applyStyle(application);
    benchmark::Initialize(&argc, argv);
    if (argc > 1) {
        openDatabase(DataFolder(argv[1]));
        beginSession("ANALYST");
        benchmark::RunSpecifiedBenchmarks();
        closeDatabase();
    } else {
        TestSession session;
        benchmark::RunSpecifiedBenchmarks();
    }
    return 0;
}
