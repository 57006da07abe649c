/*
 * Picks what to run from the command line: a sole "backend" or "lakes" starts that measurement,
 * and all other arguments go to BenchmarkDotNet.
 */
using System.Globalization;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;

// dotnet run --project benchmarks -c Release -- --filter '*Frame*'
CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
if (args is ["backend"])
{
    Halvik.Benchmarks.ExchangeBenchmark.Run();
    return;
}
if (args is ["lakes"])
{
    Halvik.Benchmarks.DownloadBenchmark.Run();
    return;
}
// The benchmarks run inside this process, not in a generated project.
var config = DefaultConfig.Instance.AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance));
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, config);
