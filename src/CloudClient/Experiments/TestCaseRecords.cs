/*
 * Holds the shapes for A/B tests. A test has expressions that say who takes part and variants that
 * split the participants by a random value; a UserTestCaseDto records the outcome for one user.
 */
namespace Pelmora.CloudClient.Experiments;

public enum TestCaseExpressionType { EntirePopulation, CohortInclusive, CohortExclusive, CohortExclusiveActiveOnly }

public enum TestCaseAssignmentStatus { None, Assigned, Expired, Unassigned }

/// <summary>An experiment with weighted variants.</summary>
public sealed class ApplicationTestCaseDto
{
    public int? Id { get; set; }
    public string? Name { get; set; }
    public string? Description { get; set; }
    public DateTime? StartsAt { get; set; }
    public DateTime? EndsAt { get; set; }
    public List<ApplicationTestCaseExpressionDto>? Expressions { get; set; }
    public List<ApplicationTestCaseVariantDto>? Variants { get; set; }
}

/// <summary>Says who takes part.</summary>
public sealed class ApplicationTestCaseExpressionDto
{
    public int? Id { get; set; }
    public int? ApplicationTestCaseId { get; set; }
    /// <summary>
    /// Defaults to EntirePopulation, the zero value. The cohort types need ApplicationCohortId as
    /// well.
    /// </summary>
    public TestCaseExpressionType Type { get; set; }
    public int? ApplicationCohortId { get; set; }
}

public sealed class ApplicationTestCaseVariantDto
{
    public int? Id { get; set; }
    public int? ApplicationTestCaseId { get; set; }
    public string? Name { get; set; }
    public object? Context { get; set; }
    /// <summary>
    /// The range includes its start and excludes its end, so neighbours can share a border: with 0
    /// to 50 and 50 to 100, a value of 50 belongs to the second alone. Keep ranges from
    /// overlapping.
    /// </summary>
    public double PercentageMinInclusive { get; set; }
    public double PercentageMaxExclusive { get; set; }
}

/// <summary>A user's place in an experiment; the context is that of the variant, if one was drawn.</summary>
public sealed class UserTestCaseDto
{
    public int? Id { get; set; }
    public int ApplicationTestCaseId { get; set; }
    /// <summary>
    /// Null when no variant was drawn, so test it before relying on VariantName or Context.
    /// </summary>
    public int? ApplicationTestCaseVariantId { get; set; }
    public int UserId { get; set; }
    public TestCaseAssignmentStatus Status { get; set; }
    public double RandomValue { get; set; }
    public string? Name { get; set; }
    public string? VariantName { get; set; }
    public object? Context { get; set; }
}

public sealed class GetApplicationTestCaseStatsResponse
{
    public int AssignedUserCount { get; set; }
    /// <summary>
    /// Convert to double before dividing: 30 assigned of 200 is 0.15, but 0 in whole numbers.
    /// Handle a population of 0 first.
    /// </summary>
    public int PopulationUserCount { get; set; }
}
