using System.Globalization;
using System.Runtime.CompilerServices;
using Microsoft.Data.Sqlite;

namespace Halvik.LocalServer;

/// <summary>
/// The server's one SQLite file, opened at its first use. Statements are interpolated strings whose values become parameters,
/// never text: `Execute($"DELETE FROM players WHERE id = {id}")`.
/// </summary>
public sealed class Database(string path, string tables)
{
    const int Corrupt = 11,
        NotADatabase = 26;

    SqliteConnection? connection;
    SqliteTransaction? transaction;
    bool isInCall;

    /// <summary>Runs a statement and returns the number of rows that it changed.</summary>
    public int Execute(Sql sql)
    {
        using var command = Prepare(sql);
        return command.ExecuteNonQuery();
    }

    /// <summary>Runs a query and returns the first column of the first row; null when there is none.</summary>
    public long? Number(Sql sql)
    {
        using var command = Prepare(sql);
        return command.ExecuteScalar() as long?;
    }

    public List<T> Query<T>(Sql sql, Func<SqliteDataReader, T> readRow)
    {
        using var command = Prepare(sql);
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(readRow(reader));
        return rows;
    }

    /// <summary>Runs the work in a transaction, which begins with its first statement, so that work without one needs no file.</summary>
    internal T InTransaction<T>(Func<T> work)
    {
        isInCall = true;
        try
        {
            var result = work();
            transaction?.Commit();
            return result;
        }
        finally
        {
            var ended = transaction;
            (transaction, isInCall) = (null, false);
            ended?.Dispose();
        }
    }

    internal static bool IsDamage(SqliteException e) => e.SqliteErrorCode is Corrupt or NotADatabase;

    /// <summary>Moves a damaged database out of the way and returns where it lies now.</summary>
    internal string SetAside()
    {
        Close();
        var aside = path + ".damaged";
        File.Move(path, aside, overwrite: true);
        File.Delete(path + "-journal");
        return aside;
    }

    internal void Close()
    {
        connection?.Dispose();
        connection = null;
    }

    SqliteCommand Prepare(Sql sql)
    {
        if (!isInCall)
            throw new InvalidOperationException("The database is used by calls and within GameServer.Transact.");
        connection ??= Open();
        transaction ??= connection.BeginTransaction();
        var command = new SqliteCommand(sql.Text, connection, transaction);
        for (var i = 0; i < sql.Values.Count; i++)
            command.Parameters.AddWithValue(Sql.NameOf(i), sql.Values[i] ?? DBNull.Value);
        return command;
    }

    SqliteConnection Open()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var opened = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            opened.Open();
            using var check = new SqliteCommand("PRAGMA quick_check(1)", opened);
            if (check.ExecuteScalar() is not "ok" and var finding)
                throw new SqliteException($"{finding}", Corrupt);
            using var create = new SqliteCommand($"BEGIN IMMEDIATE; {tables}; COMMIT", opened);
            create.ExecuteNonQuery();
            return opened;
        }
        catch
        {
            opened.Dispose();
            throw;
        }
    }
}

/// <summary>A statement and its parameters, as the compiler takes them from an interpolated string.</summary>
[InterpolatedStringHandler]
public sealed class Sql
{
    public Sql(int literalLength, int formattedCount) => Values = new(formattedCount);

    internal string Text { get; private set; } = "";
    internal List<object?> Values { get; }

    public void AppendLiteral(string text) => Text += text;

    /// <summary>An unsigned 64-bit id is stored with the same bits as a signed one.</summary>
    public void AppendFormatted(object? value)
    {
        Text += NameOf(Values.Count);
        Values.Add(value is ulong id ? (long)id : value);
    }

    internal static string NameOf(int index) => "@p" + index.ToString(CultureInfo.InvariantCulture);
}
