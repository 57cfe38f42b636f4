using Pelmora.Presentation;

namespace Pelmora.Content;

internal static class DateComparison
{
    extension(Date date)
    {
        /// <summary>The day has come. What is no day counts as long past.</summary>
        public bool IsCurrent => !date.IsValid || date.Month is < 1 or > 12 || date.Day < 1 || date.Day > DateTime.DaysInMonth(date.Year, date.Month)
            || new DateTime(date.Year, date.Month, date.Day) < App.Current.Clock.LocalNow;
    }
}
