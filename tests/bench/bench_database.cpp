/*
 * Sums the same rows through three ways of reading: the client interface in Bare, a TRecordSet and
 * a TFBQuery. connection() builds one test database at its first call and hands it to all of them;
 * Bare makes its own attachment to it by path. The ManyRows functions read the whole table with
 * one statement, the SmallQueries functions run 1000 statements for one company each. The sums go
 * to DoNotOptimize, so that the compiler can't drop the reading.
 */
#include "core/database/client/firebird_client.h"
#include "support/database/test_database.h"

#include <benchmark/benchmark.h>

// The program's result classes against the bare client interface, on the same rows. What counts are the
// ratios of one run: Bare to RecordSet and Query, each for many rows and for many small statements.

namespace {

constexpr int rowCount = 100000;
constexpr const char* allRows = "SELECT CO_CODE, YRC, CO_NAME, ENDS, F1, F2, F3, F4, F5, F6, F7, F8 FROM AG";
constexpr const char* oneCompany = "SELECT YRC, CO_NAME, F1 FROM AG WHERE CO_CODE = ?";

// The first call creates and fills the database, which takes long, so each benchmark calls this,
// directly or through bare(), before its timed loop. The static pointer keeps the one database for
// the rest of the process.
TFIBXConnection& connection()
{
    static TestDatabase* database = [] {
        auto* made = new TestDatabase(
            {"CREATE TABLE AG (CO_CODE INTEGER, YRC INTEGER, CO_NAME VARCHAR(60), ENDS DATE, F1 DOUBLE "
             "PRECISION, "
             "F2 DOUBLE PRECISION, F3 DOUBLE PRECISION, F4 DOUBLE PRECISION, F5 DOUBLE PRECISION, "
             "F6 DOUBLE PRECISION, F7 DOUBLE PRECISION, F8 DOUBLE PRECISION)",
             "CREATE INDEX AG_CODE ON AG (CO_CODE)"});
        // One transaction spans all the inserts. It is committed before the database is handed
        // out, because Bare reads through another attachment, which can't see uncommitted rows.
        Transaction fill(made->connection());
        for (int i = 0; i < rowCount; ++i) {
            const double x = i * 1.25;
            // Ten rows per company, one for each year. Row 25 gets CO_CODE 2, YRC 200503, "Company
            // 2 Limited", 31 March 2005 and 31.25 in the figures, except F5, which gets an empty
            // Value in each row.
            made->connection().execute("INSERT INTO AG VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                                       {i / 10, 200003 + 100 * (i % 10),
                                        QString("Company %1 Limited").arg(i / 10),
                                        QDate(2000 + i % 10, 3, 31), x, x, x, x, Value(), x, x, x});
        }
        fill.commit();
        return made;
    }();
    return database->connection();
}

// The attachment, transaction and buffers that a program without our classes would use.
struct Bare
{
    // Comes first because the status below is made from its master interface while the members are
    // initialised in order.
    FirebirdClient& client = FirebirdClient::forFolder({});
    fb::ThrowStatusWrapper status{client.master()->getStatus()};
    FbRef<fb::IAttachment> attachment;
    FbRef<fb::ITransaction> transaction;

    Bare()
    {
        // Asking connection() for the path also makes sure that the database exists and is filled
        // before the attachment is made.
        const QByteArray path = connection().DatabaseName().toUtf8();
        // After the version byte, each entry is a tag, the length of its text and the text itself:
        // 6 for the user name, 9 for the character set. A length must change along with its text.
        // The character set is the reason why read() decodes names as Latin-1.
        const unsigned char settings[] = {isc_dpb_version1,
                                          isc_dpb_user_name,
                                          6,
                                          'S',
                                          'Y',
                                          'S',
                                          'D',
                                          'B',
                                          'A',
                                          isc_dpb_lc_ctype,
                                          9,
                                          'I',
                                          'S',
                                          'O',
                                          '8',
                                          '8',
                                          '5',
                                          '9',
                                          '_',
                                          '1'};
        attachment.reset(client.provider()->attachDatabase(&status, path, sizeof settings, settings));
        transaction.reset(attachment->startTransaction(&status, 0, nullptr));
    }

    // Prepares the statement for each call, so that the cost of preparing is part of the time,
    // unlike with the overload that takes a ready statement.
    double read(const char* sql, int code)
    {
        FbRef<fb::IStatement> statement(attachment->prepare(
            &status, transaction.get(), 0, sql, SQL_DIALECT_V6, fb::IStatement::PREPARE_PREFETCH_METADATA));
        return read(statement.get(), code);
    }

    // Fetches each row into one raw buffer and adds up its cells in place, using the offsets from
    // the metadata. Nothing but the text is converted, which makes this the lower bound for the
    // other ways of reading.
    double read(fb::IStatement* statement, int code)
    {
        struct Column
        {
            unsigned type, offset, nullOffset;
        };
        FbRef<fb::IMessageMetadata> output(statement->getOutputMetadata(&status));
        FbRef<fb::IMessageMetadata> input(statement->getInputMetadata(&status));
        std::vector<Column> columns;
        // The lowest bit of an SQL type only tells whether the column may be null. It is cleared
        // so that the comparisons with SQL_DOUBLE and SQL_VARYING below hold for both kinds.
        for (unsigned i = 0; i < output->getCount(&status); ++i)
            columns.push_back({output->getType(&status, i) & ~1u, output->getOffset(&status, i),
                               output->getNullOffset(&status, i)});
        std::vector<char> row(output->getMessageLength(&status));
        // Has to match the input message byte for byte: a four-byte integer, then its two-byte
        // null flag, where 0 means not null. The code plays no part in allRows, which has no
        // parameter.
        struct
        {
            int code;
            short null;
        } values = {code, 0};
        FbRef<fb::IResultSet> cursor(
            statement->openCursor(&status, transaction.get(), input.get(), &values, output.get(), 0));
        double sum = 0;
        while (cursor->fetchNext(&status, row.data()) == fb::IStatus::RESULT_OK) {
            for (const Column& column : columns) {
                const char* cell = row.data() + column.offset;
                // A flag other than 0 marks a null, whose cell holds no usable value.
                if (*reinterpret_cast<short*>(row.data() + column.nullOffset))
                    continue;
                // A VARYING cell starts with a two-byte length, and its characters follow at
                // offset 2. What remains in these queries is INTEGER and DATE, both four bytes
                // wide; a column of another width would need its own branch.
                if (column.type == SQL_DOUBLE)
                    sum += *reinterpret_cast<const double*>(cell);
                else if (column.type == SQL_VARYING)
                    sum += QString::fromLatin1(cell + 2, *reinterpret_cast<const short*>(cell)).size();
                else
                    sum += *reinterpret_cast<const int*>(cell);
            }
        }
        // A successful close also releases the result set, so the holder must forget it or it
        // would be released twice.
        cursor->close(&status);
        cursor.forget();
        return sum;
    }
};

Bare& bare()
{
    static Bare* client = new Bare;
    return *client;
}

// Reads all twelve columns through the typed getters, so that each value is really converted. The
// sum is there to be used, not to be compared with Bare's, which adds the raw day number of the
// date instead of the Julian day.
double readRow(const FieldReader& row)
{
    double sum = row.FieldAsInteger(0) + row.FieldAsInteger(1) + row.FieldAsString(2).size() +
                 static_cast<double>(row.FieldAsDate(3).toJulianDay());
    for (int i = 4; i < 12; ++i)
        sum += row.FieldAsFloat(i);
    return sum;
}

void ManyRows_Bare(benchmark::State& state)
{
    bare();
    for (auto _ : state)
        benchmark::DoNotOptimize(bare().read(allRows, 0));
}

void ManyRows_RecordSet(benchmark::State& state)
{
    connection();
    for (auto _ : state) {
        // Made anew in each round, so that the time covers opening and closing it as well as
        // reading.
        TRecordSet set;
        connection().OpenRecordSet(set, allRows);
        double sum = 0;
        for (; !set.Eof(); set.MoveNext())
            sum += readRow(set);
        benchmark::DoNotOptimize(sum);
    }
}

void ManyRows_Query(benchmark::State& state)
{
    connection();
    for (auto _ : state) {
        TFBQuery query;
        connection().OpenQuery(query, allRows);
        double sum = 0;
        for (; !query.Eof(); query.Next())
            sum += readRow(query);
        benchmark::DoNotOptimize(sum);
    }
}

void SmallQueries_Bare(benchmark::State& state)
{
    bare();
    for (auto _ : state) {
        // Codes 0 to 999 all exist with ten rows each, so one round runs 1000 statements and reads
        // 10000 rows.
        for (int code = 0; code < 1000; ++code)
            benchmark::DoNotOptimize(bare().read(oneCompany, code));
    }
}

// Nothing is faster: one prepared statement, kept by the caller.
void SmallQueries_BarePrepared(benchmark::State& state)
{
    Bare& client = bare();
    const FbRef<fb::IStatement> statement(
        client.attachment->prepare(&client.status, client.transaction.get(), 0, oneCompany, SQL_DIALECT_V6,
                                   fb::IStatement::PREPARE_PREFETCH_METADATA));
    // Only opening the cursor, fetching and closing are repeated here; the difference from
    // SmallQueries_Bare is the cost of preparing.
    for (auto _ : state) {
        for (int code = 0; code < 1000; ++code)
            benchmark::DoNotOptimize(client.read(statement.get(), code));
    }
}

// One loop for both result classes. The member function to open with is a template argument, so it
// is fixed at compile time and the same code measures both.
template <typename Result,
          bool (TFIBXConnection::*open)(Result&, const QString&, const SqlValues&, LetterCase)>
void smallQueries(benchmark::State& state)
{
    connection();
    for (auto _ : state) {
        for (int code = 0; code < 1000; ++code) {
            // All four arguments are given because a call through a member pointer can't use
            // default arguments.
            Result result;
            (connection().*open)(result, oneCompany, {code}, LetterCase::Upper);
            double sum = 0;
            // The classes name their step forward differently. The branch for the other class is
            // discarded at compile time, so Result needs only its own method.
            for (; !result.Eof(); [&result] {
                     if constexpr (std::is_same_v<Result, TFBQuery>)
                         result.Next();
                     else
                         result.MoveNext();
                 }())
                sum += result.FieldAsInteger(0) + result.FieldAsString(1).size() + result.FieldAsFloat(2);
            benchmark::DoNotOptimize(sum);
        }
    }
}

void SmallQueries_RecordSet(benchmark::State& state)
{
    smallQueries<TRecordSet, &TFIBXConnection::OpenRecordSet>(state);
}

void SmallQueries_Query(benchmark::State& state)
{
    smallQueries<TFBQuery, &TFIBXConnection::OpenQuery>(state);
}

} // namespace

BENCHMARK(ManyRows_Bare)->Unit(benchmark::kMillisecond);
BENCHMARK(ManyRows_RecordSet)->Unit(benchmark::kMillisecond);
BENCHMARK(ManyRows_Query)->Unit(benchmark::kMillisecond);
BENCHMARK(SmallQueries_Bare)->Unit(benchmark::kMillisecond);
BENCHMARK(SmallQueries_BarePrepared)->Unit(benchmark::kMillisecond);
BENCHMARK(SmallQueries_RecordSet)->Unit(benchmark::kMillisecond);
BENCHMARK(SmallQueries_Query)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
