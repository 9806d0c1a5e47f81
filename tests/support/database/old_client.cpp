// What remains of an old server's client library when only the calls count that the program makes: nothing.
extern "C" int isc_attach_database()
{
    return 0;
}
